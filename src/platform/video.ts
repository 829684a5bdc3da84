import {
  BlobSource,
  Conversion,
  Input,
  MP4,
  Mp4OutputFormat,
  Output,
  QTFF,
  Quality,
  StreamTarget,
  WEBM,
} from 'mediabunny'

export interface Wish {
  isSmaller?: boolean
  /** It ends after so many. */
  seconds?: number
}

/** The shorter side of a smaller video, in pixels, and how many bits a second of it takes. */
const VIDEO_SIDE = 720
const BITRATE = 3_500_000

/**
 * Makes an MP4 of a video that holds nothing but picture and sound: a copy of them, or a smaller one, which takes a while.
 * Rejects where the phone can't, or would lose one of the two.
 */
export async function toMp4(video: Blob, { isSmaller, seconds }: Wish = {}) {
  // the parts leave the app's own memory at once; those at the start of the file are written last
  let file = new Blob()
  const parts = new WritableStream<{ data: Uint8Array<ArrayBuffer>; position: number }>({
    write({ data, position }) {
      file = new Blob([file.slice(0, position), data, file.slice(position + data.length)], { type: 'video/mp4' })
    },
  })
  const conversion = await Conversion.init({
    input: new Input({ source: new BlobSource(video), formats: isSmaller ? [MP4, QTFF, WEBM] : [MP4, QTFF] }),
    output: new Output({
      format: new Mp4OutputFormat({ fastStart: 'reserve' }),
      target: new StreamTarget(parts, { chunked: true }),
    }),
    tags: {},
    trim: { end: seconds },
    copy: { mode: isSmaller ? 'preferred' : 'forced' },
    async video(track) {
      if (!isSmaller) return undefined
      const [width, height] = [await track.getDisplayWidth(), await track.getDisplayHeight()]
      const side = Math.min(VIDEO_SIDE, width, height)
      return { ...(width < height ? { width: side } : { height: side }), quality: new Quality({ bitrate: BITRATE }) }
    },
  })
  // some phones record the sound a second time, in a form that only they can play
  const { isValid, utilizedTracks, discardedTracks } = conversion
  const isWhole = discardedTracks.every(({ track }) => utilizedTracks.some(({ type }) => type === track.type))
  if (!isValid || !isWhole) throw new Error('would lose a track')
  await conversion.execute()
  return file
}
