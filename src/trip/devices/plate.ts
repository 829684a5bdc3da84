import { type PickedFile, postFile } from '@/platform/media'
import { Lost } from '@/shell/api/errors'
import { record, text } from '@/shell/api/record'
import { topPage } from '@/shell/page/navigation'
import { rentals } from '@/shell/rental/rentals'
import { TRIP_OLDER_URL, TRIP_URL } from '@/shell/settings'

const Uploaded = record({ data: text, msg: text })

/**
 * Uploads the picture of a plate. Resolves with its address. The older pages have a server of their own for it; neither
 * takes a token.
 */
export async function uploadPlate(image: PickedFile, userId: number | string, rental = rentals.newer): Promise<string> {
  const page = topPage.value?.key
  const url = `${rental === rentals.older ? TRIP_OLDER_URL : TRIP_URL}/MemberVirtual/uploadImage`
  // without its address the picture can't be used
  const answer = await postFile(url, 'image', image, { userId: String(userId) })
    .then(({ text }) => Uploaded(JSON.parse(text)))
    .catch(() => undefined)
  if (answer?.data) return answer.data
  throw new Lost(answer?.msg || '图片上传失败，请再试一次', page, !!answer?.msg)
}
