import { http } from '@/platform/http'
import { formOf, type PickedFile } from '@/platform/media'
import { Lost } from '@/shell/api/errors'
import { topPage } from '@/shell/page/navigation'
import { rentals } from '@/shell/session/rentals'
import { TRIP_OLDER_URL, TRIP_URL } from '@/shell/settings'
import { useTrips } from '@/shell/store/riderSession'

/**
 * Uploads the picture of a plate. Resolves with the address under which the rental side keeps it. The older pages have a
 * server of their own for it, which wants no token.
 */
export async function uploadPlate(image: PickedFile, userId: number | string, rental = rentals.newer): Promise<string> {
  const page = topPage.value?.key
  const body = formOf({ userId }, { image })
  const isOlder = rental === rentals.older
  const headers: Record<string, string> = isOlder ? {} : { Authorization: useTrips().token }
  let msg = ''
  try {
    const url = `${isOlder ? TRIP_OLDER_URL : TRIP_URL}/MemberVirtual/uploadImage`
    const told = JSON.parse((await http({ url, method: 'POST', headers, body })).text)
    if (told.data) return String(told.data)
    msg = told.msg
  } catch {
    // a picture whose address nobody knows wasn't uploaded
  }
  throw new Lost(msg || '图片上传失败，请再试一次', page, !!msg)
}
