import { secret } from './accounts.ts'
import { refuse } from './call.ts'
import { picture } from './pictures.ts'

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
const MOST = 32 * 1024 * 1024
const shown = /^(image\/(png|jpeg|gif|webp|avif|heic)|video\/[\w.-]+)$/

/** Keeps an uploaded picture or video. Anything a browser could run is refused. */
export async function storeFile(key: string, file: unknown) {
  if (!(file instanceof File) || !shown.test(file.type)) refuse('请上传图片或视频')
  if (file.size > MOST) refuse('文件过大')
  files.set(key, { type: file.type, bytes: new Uint8Array(await file.arrayBuffer()) })
}

/** Thumbnails stand under a folder of their own; here they are the pictures themselves. */
export const storedFile = (key: string) => files.get(key.replace(/^Thumbnail\//, ''))

const signatures = new Map<string, string>()

/** Allows one upload under a key. */
export function signUpload(key: string) {
  if (!key || /^\/|\.\./.test(key)) refuse('文件名无效')
  signatures.set(key, secret())
  return { BucketName: 'local', Host: '/files/', Policy: 'local', AccessKeyId: 'local', Signature: signatures.get(key) }
}

export async function storeSigned(form: Record<string, unknown>) {
  const key = String(form.Key)
  if (!signatures.has(key) || signatures.get(key) !== form.Signature) refuse('签名无效', 403)
  signatures.delete(key)
  await storeFile(key, form.file)
}
