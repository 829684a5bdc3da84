import { http } from '@/platform/http'
import { formOf, type PickedFile } from '@/platform/media'
import { Lost } from '@/shell/api/errors'
import { record, text } from '@/shell/api/record'
import { topPage } from '@/shell/page/navigation'
import { rentals } from '@/shell/session/rentals'
import { TRIP_OLDER_URL, TRIP_URL } from '@/shell/settings'
import { useTrips } from '@/shell/store/riderSession'

const Uploaded = record({ data: text, msg: text })

/**
 * Uploads the picture of a plate. Resolves with its address. The older pages have a server of their own for it, which
 * takes no token.
 */
export async function uploadPlate(image: PickedFile, userId: number | string, rental = rentals.newer): Promise<string> {
  const page = topPage.value?.key
  const body = formOf({ userId }, { image })
  const isOlder = rental === rentals.older
  const headers: Record<string, string> = isOlder ? {} : { Authorization: useTrips().token }
  let msg = ''
  try {
    const url = `${isOlder ? TRIP_OLDER_URL : TRIP_URL}/MemberVirtual/uploadImage`
    const answer = Uploaded(JSON.parse((await http({ url, method: 'POST', headers, body })).text))
    if (answer?.data) return answer.data
    msg = answer?.msg ?? ''
  } catch {
    // without its address the picture can't be used
  }
  throw new Lost(msg || '图片上传失败，请再试一次', page, !!msg)
}
