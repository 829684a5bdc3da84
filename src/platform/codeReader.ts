import CodeWorker from './codeWorker?worker'

/** The largest picture that is searched for a code. */
const LONGEST = 2048

/**
 * Reads QR and bar codes beside the page, in a worker. The decoder is compiled as it starts, which the page's own policy
 * would have to allow: older web views know no word for that alone. A worker with a file of its own has its own policy.
 */
export function codeReader() {
  let worker: Worker | undefined
  function close() {
    worker?.terminate()
    worker = undefined
  }
  const canvas = document.createElement('canvas')
  const brush = canvas.getContext('2d', { willReadFrequently: true })!

  /** Resolves with the text of the first code, '' when there is none, and undefined when a file hasn't come. */
  async function read(source: CanvasImageSource, width: number, height: number) {
    const scale = Math.min(1, LONGEST / Math.max(width, height))
    canvas.width = Math.round(width * scale)
    canvas.height = Math.round(height * scale)
    brush.drawImage(source, 0, 0, canvas.width, canvas.height)
    const { port1, port2 } = new MessageChannel()
    const own = (worker ??= new CodeWorker())
    own.postMessage(brush.getImageData(0, 0, canvas.width, canvas.height), [port2])
    const text = await new Promise<string | undefined>(resolve => {
      port1.onmessage = ({ data }) => resolve(data)
      own.addEventListener('error', () => resolve(undefined))
    })
    // a new one asks for its files again
    if (text === undefined) close()
    return text
  }

  return {
    readFrame: (video: HTMLVideoElement) => read(video, video.videoWidth, video.videoHeight),
    async readPicture(address: string) {
      const picture = new Image()
      picture.src = address
      await picture.decode()
      return read(picture, picture.naturalWidth, picture.naturalHeight)
    },
    close,
  }
}
