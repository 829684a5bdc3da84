import { http } from './http'
import { isPhone, onBackground, openSettings, platformName, safeAddress, wordOfSystem } from './runtime'
import { choose, PhoneError } from './standIn'

export interface PickedFile {
  /** An address to show it by. */
  path: string
  /** Its file name; the extension is taken from here, since the path of a picked file may have none. */
  name: string
  blob: Blob
}

/** What the person chose with last. Some web views drop one that is in no document before he has chosen. */
let last: HTMLInputElement | undefined

/**
 * Lets the person pick files of a kind, such as "image/*". A cancel resolves with an empty list. Android doesn't offer
 * the camera by itself: unless `camera` tells where they come from, he is asked there. Who keeps the camera from the app
 * is shown the way to the setting.
 */
export async function pickFiles(accept: string, most = 1, camera?: boolean): Promise<PickedFile[]> {
  if (camera === undefined && platformName() === 'android') {
    const { value } = await choose({ title: '选择来源', options: sources, isLevel: true })
    if (value === undefined) return []
    camera = value
  }
  last?.remove()
  const input = (last = document.createElement('input'))
  input.type = 'file'
  input.accept = accept
  input.multiple = most > 1
  if (camera) input.capture = 'environment'
  const picked = new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])].slice(0, most))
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

export const pickImages = (most = 1) => pickFiles('image/*', most)

/** How long a video runs, in seconds, and its size as it is shown. Rejects for a file that is none. */
export function videoInfo({ path }: PickedFile): Promise<{ duration: number; width: number; height: number }> {
  const video = document.createElement('video')
  video.preload = 'metadata'
  return new Promise((resolve, reject) => {
    video.onloadedmetadata = () => {
      const { duration, videoWidth: width, videoHeight: height } = video
      resolve({ duration, width, height })
    }
    video.onerror = () => reject(new PhoneError('failed'))
    video.src = path
  })
}

/** Draws the picture at an address as a JPEG, not larger than `longest`; `quality` runs from 0 to 100. */
async function toJpeg(address: string, quality: number, longest: number) {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  const scale = Math.min(1, longest / Math.max(picture.naturalWidth, picture.naturalHeight))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.naturalWidth * scale)
  canvas.height = Math.round(picture.naturalHeight * scale)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const blob = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality / 100))
  if (!blob) throw new PhoneError('failed')
  return blob
}

/** Makes a smaller JPEG of a picture. */
export async function compressImage(file: PickedFile, quality: number, longest = 4096): Promise<PickedFile> {
  const blob = await toJpeg(file.path, quality, longest)
  return { path: URL.createObjectURL(blob), name: file.name.replace(/\.\w+$/, '') + '.jpg', blob }
}

/** A picture of a form in the size for its upload. One that this phone can't draw goes out as it is. */
export const smallPicture = (file: PickedFile) => compressImage(file, 85, 1920).catch(() => file)

/** The shorter side of a smaller video, in pixels, and how many bits a second of it takes. */
const SHORT_SIDE = 720
const BITRATE = 3_500_000

/**
 * Makes a smaller MP4 of a video, which takes a while. Rejects where the phone can't, or would lose picture or sound.
 */
export async function compressVideo({ name, blob }: PickedFile): Promise<PickedFile> {
  const { BlobSource, BufferTarget, Conversion, Input, MP4, Mp4OutputFormat, Output, QTFF, Quality, WEBM } =
    await import('mediabunny')
  const target = new BufferTarget()
  const conversion = await Conversion.init({
    input: new Input({ source: new BlobSource(blob), formats: [MP4, QTFF, WEBM] }),
    output: new Output({ format: new Mp4OutputFormat(), target }),
    async video(track) {
      const [width, height] = [await track.getDisplayWidth(), await track.getDisplayHeight()]
      const side = Math.min(SHORT_SIDE, width, height)
      return { ...(width < height ? { width: side } : { height: side }), quality: new Quality({ bitrate: BITRATE }) }
    },
  })
  // some phones record the sound a second time, in a form that only they can play
  const { isValid, utilizedTracks, discardedTracks } = conversion
  const isWhole = discardedTracks.every(({ track }) => utilizedTracks.some(({ type }) => type === track.type))
  if (!isValid || !isWhole) throw new PhoneError('unavailable')
  await conversion.execute()
  const smaller = new Blob([target.buffer!], { type: 'video/mp4' })
  return { path: URL.createObjectURL(smaller), name: name.replace(/\.\w+$/, '') + '.mp4', blob: smaller }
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
    const blob = await toJpeg(path, 70, 200).finally(() => URL.revokeObjectURL(path))
    return dataAddress(blob)
  })
  return Promise.race([drawn, late]).catch(() => undefined)
}

/** A form of fields, and of files by the names of their parts. */
export function formOf(fields: Record<string, string | number>, files: Record<string, PickedFile> = {}) {
  const parts = Object.entries(files)
  const texts = Object.entries(fields).map(([name, value]) => [name, String(value)])
  if (!parts.length) return new URLSearchParams(texts)
  const form = new FormData()
  for (const [name, value] of texts) form.append(name, value)
  for (const [name, { blob, name: fileName }] of parts) form.append(name, blob, fileName)
  return form
}

/** Posts one file with form fields before it. Resolves with status and text of the answer. */
export const postFile = (url: string, field: string, file: PickedFile, fields: Record<string, string> = {}) =>
  http({ url, method: 'POST', body: formOf(fields, { [field]: file }) })
