import { http } from './http'
import { isPhone, onBackground, openSettings, platformName, safeAddress, wordOfSystem } from './runtime'
import { choose, PhoneError } from './standIn'

/** A file with its name, whose extension tells what it is. */
export interface NamedFile {
  name: string
  blob: Blob
}
export interface PickedFile extends NamedFile {
  /** An address to show it by. */
  path: string
}

/** What the person chose with last. Some web views drop one that is in no document before he has chosen. */
let last: HTMLInputElement | undefined

/**
 * Lets the person pick a file of a kind, such as "image/*", or `several`, whose number can't be limited. A cancel resolves
 * with an empty list. Android doesn't offer the camera by itself: unless `camera` tells where they come from, he is asked
 * there. Who keeps the camera from the app is shown the way to the setting.
 */
export async function pickFiles(accept: string, several = false, camera?: boolean): Promise<PickedFile[]> {
  if (camera === undefined && platformName() === 'android') {
    const { value } = await choose({ title: '选择来源', options: sources, isLevel: true })
    if (value === undefined) return []
    camera = value
  }
  last?.remove()
  const input = (last = document.createElement('input'))
  input.type = 'file'
  input.accept = accept
  input.multiple = several
  if (camera) input.capture = 'environment'
  const picked = new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])])
    // older web views say nothing of a cancel
    input.addEventListener('cancel', () => resolve([]))
  })
  input.style.display = 'none'
  document.body.append(input)
  let hasLeft = false
  const stop = onBackground(() => (hasLeft = true))
  input.click()
  // a picture of several megabytes takes its time
  const files = await wordOfSystem(picked, 5000)
    .catch(() => [])
    .finally(stop)
  // a refusal looks like a cancel, but for the camera, which never lay over the app
  if (camera && !files.length && !hasLeft) await offerCameraSettings()
  return files.map(blob => ({ path: URL.createObjectURL(blob), name: blob.name, blob }))
}
const sources = [
  { text: '拍摄', value: true },
  { text: '从相册选择', value: false },
  { text: '取消', value: undefined },
]

async function offerCameraSettings() {
  const { value } = await choose({
    title: '无法使用相机',
    text: '需要从您的相机或相册获取图片，\n请在设置界面打开相关权限',
    options: [
      { text: '设置', value: true },
      { text: '取消', value: false },
    ],
  })
  if (value) await openSettings('app')
}

/** Lets the person pick pictures. They are made ready for their upload while he goes on. */
export async function pickImages(several?: boolean) {
  const pictures = await pickFiles('image/*', several)
  for (const picture of pictures) void forUpload(picture)
  return pictures
}

/** How long a video runs, in seconds, and its size as it is shown; all 0 where only other phones may play it. */
export function videoInfo({ path }: PickedFile): Promise<{ duration: number; width: number; height: number }> {
  const video = document.createElement('video')
  video.preload = 'metadata'
  return new Promise(resolve => {
    video.onloadedmetadata = () => {
      const { duration, videoWidth: width, videoHeight: height } = video
      resolve({ duration, width, height })
    }
    video.onerror = () => resolve({ duration: 0, width: 0, height: 0 })
    video.src = path
  })
}

/** Draws the picture at an address as a JPEG, smaller where `scale` is below 1; `quality` runs from 0 to 100. */
async function toJpeg(address: string, quality: number, scaleOf: (width: number, height: number) => number) {
  const picture = new Image()
  picture.src = address
  await new Promise((resolve, reject) => Object.assign(picture, { onload: resolve, onerror: reject }))
  const { naturalWidth: width, naturalHeight: height } = picture
  const scale = Math.min(1, scaleOf(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  // drawn from the element, a photo of 100 million pixels would hold up the page for seconds
  const size = { resizeWidth: canvas.width, resizeHeight: canvas.height, resizeQuality: 'medium' } as const
  const small = await fetch(address)
    .then(answer => answer.blob())
    .then(blob => createImageBitmap(blob, size))
    .catch(() => picture)
  context.drawImage(small, 0, 0, canvas.width, canvas.height)
  const blob = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality / 100))
  if (!blob) throw new PhoneError('failed')
  return blob
}

const named = (name: string, ending: string, blob: Blob): NamedFile => ({
  name: `${name.replace(/\.\w+$/, '')}.${ending}`,
  blob,
})

/** The shorter side of an uploaded picture, in pixels. A long screenshot stays legible. */
const PICTURE_SIDE = 1440
async function redraw(file: NamedFile) {
  const { name, blob } = file
  // it would stand still
  if (blob.type === 'image/gif') return file
  const address = URL.createObjectURL(blob)
  const drawn = toJpeg(address, 85, (width, height) => PICTURE_SIDE / Math.min(width, height))
  return named(name, 'jpg', await drawn.finally(() => URL.revokeObjectURL(address)))
}

/** The shorter side of a smaller video, in pixels, and how many bits a second of it takes. */
const VIDEO_SIDE = 720
const BITRATE = 3_500_000

/**
 * Makes an MP4 of a video that holds nothing but picture and sound: a copy of them, or a smaller one, which takes a while.
 * Rejects where the phone can't, or would lose one of the two.
 */
async function toMp4({ name, blob }: NamedFile, isSmaller: boolean) {
  const { BlobSource, BufferTarget, Conversion, Input, MP4, Mp4OutputFormat, Output, QTFF, Quality, WEBM } =
    await import('mediabunny')
  const target = new BufferTarget()
  const conversion = await Conversion.init({
    input: new Input({ source: new BlobSource(blob), formats: isSmaller ? [MP4, QTFF, WEBM] : [MP4, QTFF] }),
    output: new Output({ format: new Mp4OutputFormat(), target }),
    tags: {},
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
  if (!isValid || !isWhole) throw new PhoneError('unavailable')
  await conversion.execute()
  return named(name, 'mp4', new Blob([target.buffer!], { type: 'video/mp4' }))
}
export async function compressVideo(video: NamedFile) {
  const smaller = await toMp4(video, true)
  ready.set(smaller.blob, Promise.resolve(smaller))
  return smaller
}

/** The files that are uploaded in place of the picked ones. */
const ready = new WeakMap<Blob, Promise<NamedFile>>()
/** A photo takes much memory while it is drawn, so there is one at a time. */
let queue: Promise<unknown> = Promise.resolve()
/**
 * A picked file as it is uploaded. Photos and videos tell where they were taken, often at home: pictures are drawn anew,
 * which makes them smaller too, and videos copied without that. What this phone can neither draw nor copy goes out as it
 * is.
 */
export function forUpload(file: NamedFile) {
  const { blob } = file
  const known = ready.get(blob)
  if (known) return known
  const made = queue.then(() => (blob.type.startsWith('video/') ? toMp4(file, false) : redraw(file))).catch(() => file)
  ready.set(blob, made)
  queue = made
  return made
}

/** Fetches a file. Resolves with an address of it on this phone. */
export async function download(address: string) {
  const response = await fetch(safeAddress(address))
  if (response.status !== 200) throw new PhoneError('failed')
  return URL.createObjectURL(await response.blob())
}

/** Saves a picture or file to the phone's album; a browser downloads it. */
export async function saveToAlbum(address: string, name: string) {
  if (!isPhone) {
    const link = document.createElement('a')
    link.href = address
    link.download = name
    link.click()
    return
  }
  const { Media } = await import('@capacitor-community/media')
  const path = await dataAddress(await (await fetch(address)).blob())
  await Media.savePhoto({ path, albumIdentifier: await ownAlbum(), fileName: name.replace(/\.\w+$/, '') })
}

/** The same for a video, which is too large to pass on: the phone fetches it by itself. */
export async function saveVideoToAlbum(address: string, name: string) {
  if (!isPhone) return saveToAlbum(await download(address), name)
  const { Media } = await import('@capacitor-community/media')
  await Media.saveVideo({ path: safeAddress(address), albumIdentifier: await ownAlbum() })
}

const ALBUM = '朔贝乐'
/** Android saves into an album of a name only. */
async function ownAlbum() {
  if (platformName() !== 'android') return
  const { Media } = await import('@capacitor-community/media')
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === ALBUM)?.identifier
  if (!(await find())) await Media.createAlbum({ name: ALBUM })
  return find()
}

const dataAddress = (blob: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(new PhoneError('failed'))
    reader.readAsDataURL(blob)
  })

/** A picture in the size of a stamp, as text. Resolves with nothing when it can't be had, or not soon. */
export async function thumbnail(address: string) {
  const late = new Promise<undefined>(resolve => setTimeout(resolve, 3000))
  const drawn = download(address).then(async path => {
    const blob = await toJpeg(path, 70, (width, height) => 200 / Math.max(width, height)).finally(() =>
      URL.revokeObjectURL(path),
    )
    return dataAddress(blob)
  })
  return Promise.race([drawn, late]).catch(() => undefined)
}

/** A form of fields, and of files by the names of their parts. */
export async function formOf(fields: Record<string, string | number>, files: Record<string, NamedFile> = {}) {
  const parts = Object.entries(files)
  const texts = Object.entries(fields).map(([name, value]) => [name, String(value)])
  if (!parts.length) return new URLSearchParams(texts)
  const form = new FormData()
  for (const [name, value] of texts) form.append(name, value)
  for (const [name, file] of parts) {
    const { blob, name: fileName } = await forUpload(file)
    form.append(name, blob, fileName)
  }
  return form
}

/** Posts one file with form fields before it. Resolves with status and text of the answer. */
export const postFile = async (url: string, field: string, file: NamedFile, fields: Record<string, string> = {}) =>
  http({ url, method: 'POST', body: await formOf(fields, { [field]: file }) })
