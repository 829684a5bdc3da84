import { type NamedFile, postFile, prepareUpload } from '@/platform/media'
import { personal } from '../store/personal'
import { twoDigits } from '../text/text'
import { mustHave, quietCall } from './call'
import { Handled, orNothing } from './errors'
import { record, text } from './record'

/** The moment down to the minute, then the milliseconds of its second. */
export const dateStamp = (now = new Date()) =>
  [now.getFullYear(), now.getMonth() + 1, now.getDate(), now.getHours(), now.getMinutes(), now.getMilliseconds()]
    .map(twoDigits)
    .join('')

/** Object keys for the files of one submission, in the folder of their feature; no two are alike. */
function objectKeys(folder: string, files: NamedFile[]) {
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

const FAILED = '上传失败'
const TOO_LARGE = '文件过大'

/** The largest file that a signed policy allows, in bytes; NaN when it doesn't say. */
function mostOf(policy: string) {
  try {
    const limits: unknown[][] = JSON.parse(atob(policy)).conditions
    return Number(limits.find(limit => limit[0] === 'content-length-range')?.[2])
  } catch {
    return NaN
  }
}

/** Puts a file into the object store under a key that the app API signs. */
async function uploadSigned(key: string, file: NamedFile) {
  const signature = await quietCall('ImageUpload/GetOSSSignature', { ossDir: key })
    .then(UploadSignature)
    .catch(orNothing)
  const { BucketName, Host, Policy, AccessKeyId, Signature } = mustHave(signature, FAILED)
  const most = mostOf(Policy)
  mustHave(!((await prepareUpload(file)).blob.size > most), `${TOO_LARGE}，不能超过${Math.floor(most / 2 ** 20)}MB`)
  // a store at our own address is named by its path
  const address = Host.startsWith('/') ? Host : `https://${BucketName}.${Host}`
  const fields = { Key: key, Policy, OSSAccessKeyId: AccessKeyId, Success_Action_Status: '200', Signature }
  const { status, text } = await postFile(address, 'file', file, fields).catch(() => ({ status: 0, text: '' }))
  mustHave(status >= 200 && status < 300, text.includes('EntityTooLarge') ? TOO_LARGE : FAILED)
}

/** Another one for each user. */
const mark = personal(() => ({}))

/**
 * Uploads all files of a submission, in the folder of their feature, and resolves with their keys. That takes a while:
 * when somebody else has signed in by then, nothing goes out in his name.
 */
export async function upload(folder: string, files: NamedFile[]) {
  const own = mark.value
  const prepared = await Promise.all(files.map(prepareUpload)).catch(() => undefined)
  const keys = objectKeys(folder, mustHave(prepared, FAILED))
  await Promise.all(files.map((file, index) => uploadSigned(keys[index], file)))
  if (mark.value !== own) throw new Handled('the files of an earlier user')
  return keys
}
