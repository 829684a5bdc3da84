import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { Hono } from 'hono'
import { type Account, secret } from './accounts.ts'
import { refuse } from './call.ts'
import { picture } from './pictures.ts'
import { drawing } from './stills.ts'

interface StoredFile {
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

const files = new Map<string, StoredFile>()

// the pictures of people who never uploaded one
for (const [key, name] of [
  ['Upload/Image/System/20210527/210527094902860708boy.png', 'boy'],
  ['Upload/Image/System/20210527/210527094903357440girl.png', 'girl'],
])
  files.set(key, { type: 'image/svg+xml', bytes: new TextEncoder().encode(picture(name)) })
const MOST = 36 * 1024 * 1024
const shown = /^(image\/(png|jpeg|gif|webp|avif|heic)|video\/[\w.-]+)$/

/** Keeps an uploaded picture or video. Anything a browser could run is refused. */
export async function storeFile(key: string, file: unknown) {
  if (!(file instanceof File) || !shown.test(file.type)) refuse('请上传图片或视频')
  if (file.size > MOST) refuse('文件过大')
  files.set(key, { type: file.type, bytes: new Uint8Array(await file.arrayBuffer()) })
}

/** Where photos of papers lie: at addresses that nobody can guess, and on no phone. */
const PAPERS = 'Upload/Papers/'
export async function storePaper(file: unknown) {
  const key = PAPERS + secret()
  await storeFile(key, file)
  return key
}
/** The identity papers of sample accounts. */
export function addDrawnPaper(svg: string) {
  const key = PAPERS + secret()
  files.set(key, { type: 'image/svg+xml', bytes: new TextEncoder().encode(svg) })
  return key
}

/** The clips of the sample accounts, each with its first frame. */
export const clip = (name: string) => `Upload/Image/Clips/${name}.webm`
function findClip(key: string, ending: 'webm' | 'webp') {
  const [, name] = /^Upload\/Image\/Clips\/([\w-]+)\.webm$/.exec(key) ?? []
  const path = name && fileURLToPath(new URL(`../social/clips/${name}.${ending}`, import.meta.url))
  if (!path || !existsSync(path)) return
  return { type: ending === 'webm' ? 'video/webm' : 'image/webp', bytes: new Uint8Array(readFileSync(path)) }
}

/** Thumbnails stand under a folder of their own; here they are the pictures themselves. */
export const storedFile = (key: string) => files.get(key.replace(/^Thumbnail\//, '')) ?? findClip(key, 'webm')

/** The first frame of a stored video. Nothing here can look into one that was uploaded, so that one gets a drawn still. */
const snapshot = (key: string): StoredFile =>
  findClip(key, 'webp') ?? { type: 'image/svg+xml', bytes: new TextEncoder().encode(drawing('park:movie-camera')) }

export const fileRoutes = new Hono()
fileRoutes.get('/files/*', context => {
  const key = decodeURIComponent(context.req.path.slice('/files/'.length))
  const stored = storedFile(key)
  if (!stored) return context.notFound()
  const isAskedForFrame = context.req.query('x-oss-process')?.startsWith('video/snapshot')
  const { type, bytes } = isAskedForFrame ? snapshot(key) : stored
  const headers: Record<string, string> = {
    'content-type': type,
    'x-content-type-options': 'nosniff',
    'accept-ranges': 'bytes',
  }
  if (key.includes(PAPERS)) headers['cache-control'] = 'no-store'
  // players ask for a video in parts
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(context.req.header('range') ?? '') ?? []
  if (!first) return context.body(bytes, 200, headers)
  const [from, to] = [Number(first), Math.min(Number(last || bytes.length - 1), bytes.length - 1)]
  if (from > to) return context.body(null, 416, { 'content-range': `bytes */${bytes.length}` })
  return context.body(bytes.slice(from, to + 1), 206, {
    ...headers,
    'content-range': `bytes ${from}-${to}/${bytes.length}`,
  })
})

// the object store: takes a file under the key and with the policy that the app API signed
fileRoutes.post('/files/', async context => {
  try {
    await storeSigned(await context.req.parseBody())
    return context.body(null, 200)
  } catch (error) {
    return context.text((error as Error).message, 403)
  }
})

const signatures = new Map<string, string>()

/** Whose each key is: what somebody has stored nobody else replaces. */
const owners = new Map<string, Account>()

/** Allows one upload under a key. */
export function signUpload(key: string, user: Account) {
  if (!key || /^\/|\.\./.test(key)) refuse('文件名无效')
  if ((storedFile(key) || owners.has(key)) && owners.get(key) !== user) refuse('文件名无效')
  owners.set(key, user)
  signatures.set(key, secret())
  const Policy = btoa(JSON.stringify({ conditions: [{ key }, ['content-length-range', 1, MOST]] }))
  return { BucketName: 'local', Host: '/files/', Policy, AccessKeyId: 'local', Signature: signatures.get(key) }
}

async function storeSigned(form: Record<string, unknown>) {
  const key = String(form.Key)
  if (!signatures.has(key) || signatures.get(key) !== form.Signature) refuse('签名无效', 403)
  signatures.delete(key)
  await storeFile(key, form.file)
}
