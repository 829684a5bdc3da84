import { http } from './http'
import { PhoneError } from './phoneError'
import { type Sides, sizeWithin } from './picture'
import PictureWorker from './pictureWorker?worker'
import { inTime, isPhone, platformName, safeAddress } from './runtime'
import type { Wish } from './video'
import VideoWorker from './videoWorker?worker'

/** A file with its name, whose extension tells what it is. */
export interface NamedFile {
  name: string
  blob: Blob
}
export interface PickedFile extends NamedFile {
  /** An address to show it by. A picture has none until it is made small. */
  path: string
}

/** Has a worker do what would hold up the page for seconds. Rejects where it can't. */
async function beside<Answer>(worker: Worker, task: unknown[]) {
  try {
    return await new Promise<Answer>((resolve, reject) => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = ({ data }) => (data ? resolve(data) : reject(new PhoneError('unavailable')))
      // its file hasn't come
      worker.onerror = () => reject(new PhoneError('failed'))
      worker.postMessage(task, [port2])
    })
  } finally {
    worker.terminate()
  }
}
const toMp4 = (video: Blob, wish?: Wish) => beside<Blob>(new VideoWorker(), [video, wish])
/** Loads a picture in the page, which stands still while it is drawn. */
async function loadPicture(blob: Blob) {
  const picture = new Image()
  picture.src = URL.createObjectURL(blob)
  await new Promise((resolve, reject) => Object.assign(picture, { onload: resolve, onerror: reject })).finally(() =>
    URL.revokeObjectURL(picture.src),
  )
  return picture
}

/** Draws a picture as a JPEG of at most this size; `quality` runs from 0 to 100. */
async function toJpeg(blob: Blob, quality: number, most: Sides) {
  const picture = await beside<ImageBitmap>(new PictureWorker(), [blob, most]).catch(() => loadPicture(blob))
  const canvas = Object.assign(document.createElement('canvas'), sizeWithin(picture, most))
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const drawn = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality / 100))
  if (!drawn) throw new PhoneError('unavailable')
  return drawn
}

const named = (name: string, ending: string, blob: Blob): NamedFile => ({
  name: `${name.replace(/\.\w+$/, '')}.${ending}`,
  blob,
})

/** The shorter side of an uploaded picture, in pixels. A long screenshot stays legible. */
const PICTURE_SIDE = 1440
/** A photo takes much memory while it is drawn, so there is one at a time. */
let last: Promise<unknown> = Promise.resolve()
function drawSmall(photo: Blob) {
  const draw = () => toJpeg(photo, 85, [PICTURE_SIDE, Infinity])
  const drawn = last.then(draw, draw)
  last = drawn
  return drawn
}

/** More than 35.0 thousand KB. */
export const isLargeVideo = ({ blob }: NamedFile) => blob.size >= 35_051 * 1024

/** The beginning of a video. Rejects where the phone can't cut it. */
export const cutVideo = async ({ name, blob }: NamedFile, seconds: number) =>
  named(name, 'mp4', await toMp4(blob, { seconds }))

async function remake(file: NamedFile) {
  const { name, blob } = file
  // it would stand still
  if (blob.type === 'image/gif') return file
  if (!blob.type.startsWith('video/')) return named(name, 'jpg', await drawSmall(blob))
  function copy(error?: PhoneError) {
    // the file that makes it smaller may come the next time
    if (error?.reason === 'failed') throw error
    return toMp4(blob)
  }
  return named(name, 'mp4', await (isLargeVideo(file) ? toMp4(blob, { isSmaller: true }).catch(copy) : copy()))
}

/** The files that are uploaded in place of the picked ones. */
const ready = new WeakMap<Blob, Promise<NamedFile>>()
/**
 * A picked file as it is uploaded. Photos and videos tell where they were taken, often at home: pictures are drawn anew,
 * which makes them smaller too, and videos copied without that; large ones are compressed, which takes a while. What this
 * phone can neither draw nor copy goes out as it is. Rejects when it only lacks a file that does it.
 */
export function prepareUpload(file: NamedFile) {
  const { blob } = file
  const known = ready.get(blob)
  if (known) return known
  const made = remake(file).catch(error => {
    if (error.reason !== 'failed') return file
    ready.delete(blob)
    throw error
  })
  ready.set(blob, made)
  return made
}

/** An address to show a picked picture by, once it is small. */
export const addressOf = async (picture: NamedFile) => URL.createObjectURL((await prepareUpload(picture)).blob)

async function fetchFile(address: string) {
  const response = await fetch(safeAddress(address))
  if (response.status !== 200) throw new PhoneError('failed')
  return response.blob()
}
/** Fetches a file. Resolves with an address of it on this phone. */
export const localCopy = async (address: string) => URL.createObjectURL(await fetchFile(address))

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
  if (!isPhone) return saveToAlbum(await localCopy(address), name)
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
  const drawn = fetchFile(address)
    .then(blob => toJpeg(blob, 70, [200, 200]))
    .then(dataAddress)
  return inTime(drawn, 3000).catch(() => undefined)
}

/** A form of fields, and of files by the names of their parts. */
export async function formOf(fields: Record<string, string | number>, files: Record<string, NamedFile> = {}) {
  const parts = Object.entries(files)
  const texts = Object.entries(fields).map(([name, value]) => [name, String(value)])
  if (!parts.length) return new URLSearchParams(texts)
  const form = new FormData()
  for (const [name, value] of texts) form.append(name, value)
  for (const [name, file] of parts) {
    const { blob, name: fileName } = await prepareUpload(file)
    form.append(name, blob, fileName)
  }
  return form
}

/** Posts one file with form fields before it. Resolves with status and text of the answer. */
export const postFile = async (url: string, field: string, file: NamedFile, fields: Record<string, string> = {}) =>
  http({ url, method: 'POST', body: await formOf(fields, { [field]: file }) })
