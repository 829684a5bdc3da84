import { postFile, type PickedFile } from '@/platform/media'
import { call } from './call'
import { orNothing } from './errors'
import { record, text } from './record'
import { two } from '../text/text'

/** The moment down to the minute, then the milliseconds of its second. */
export const dateStamp = (now = new Date()) =>
  [now.getFullYear(), now.getMonth() + 1, now.getDate(), now.getHours(), now.getMinutes(), now.getMilliseconds()]
    .map(two)
    .join('')

/** Object keys for the files of one submission, in the folder of their feature; no two are alike. */
export function objectKeys(folder: string, files: PickedFile[]) {
  const keys = new Set<string>()
  for (const { name } of files) {
    const before = keys.size
    while (keys.size === before) {
      const number = Math.floor(Math.random() * 10000)
      const extension = /\.(\w+)$/.exec(name)?.[1] ?? number
      keys.add(`Upload/Image/${folder}/${dateStamp()}/${number}${dateStamp()}${number}.${extension}`)
    }
  }
  return [...keys]
}

const UploadSignature = record({ BucketName: text, Host: text, Policy: text, AccessKeyId: text, Signature: text })

/** Puts a file into the object store under a key that the app API signs. False when it didn't get there. */
export async function uploadSigned(key: string, file: PickedFile): Promise<boolean> {
  const signature = await call('ImageUpload/GetOSSSignature', { ossDir: key }, { showLoading: false })
    .then(UploadSignature)
    .catch(orNothing)
  if (!signature) return false
  const { BucketName, Host, Policy, AccessKeyId, Signature } = signature
  // a store at our own address is named by its path
  const address = Host.startsWith('/') ? Host : `https://${BucketName}.${Host}`
  const fields = { Key: key, Policy, OSSAccessKeyId: AccessKeyId, Success_Action_Status: '200', Signature }
  const answer = await postFile(address, 'file', file, fields).catch(() => ({ status: 0 }))
  return answer.status >= 200 && answer.status < 300
}

/** Uploads all files of a submission; false when any of them is missing afterwards. */
export async function uploadAll(keys: string[], files: PickedFile[]) {
  const done = await Promise.all(files.map((file, index) => uploadSigned(keys[index], file)))
  return done.every(Boolean)
}
