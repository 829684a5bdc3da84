import { http } from '@/platform/http'
import { complete, listOf } from '@/shell/api/answer'
import { Lost } from '@/shell/api/errors'
import { topPage } from '@/shell/page/navigation'
import { TRIP_MEMBER_URL } from '@/shell/settings'

/** A short film that shows how something is done. */
export interface TeachingVideo {
  id: number | string
  url: string
  videoName: string
}

/** The videos for everybody: nobody has to be signed in for them. */
export async function askForVideos() {
  const page = topPage.value?.key
  try {
    const { text } = await http({ url: `${TRIP_MEMBER_URL}/OperationVideo/selectAll`, method: 'POST' })
    const { success, msg, data } = JSON.parse(text)
    const videos = listOf<TeachingVideo>(data).map(video => complete(video, { texts: ['url', 'videoName'] }))
    return { ok: success === true, msg: String(msg ?? ''), videos }
  } catch {
    throw new Lost('出错啦~', page)
  }
}
