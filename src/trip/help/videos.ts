import { http } from '@/platform/http'
import { Lost } from '@/shell/api/errors'
import { flag, id, list, type Read, record, text } from '@/shell/api/record'
import { refusal } from '@/shell/api/refused'
import { topPage } from '@/shell/page/navigation'
import { TRIP_MEMBER_URL } from '@/shell/settings'

/** An instruction video. */
const TeachingVideo = record({ id, url: text, videoName: text })
export type TeachingVideo = Read<typeof TeachingVideo>
const Answer = record({ success: flag, msg: text, data: list(TeachingVideo) })

const FAILED = '出错啦~'
/** Loads the instruction videos. The endpoint takes no token. */
export async function askForVideos() {
  const page = topPage.value?.key
  const answer = await http({ url: `${TRIP_MEMBER_URL}/OperationVideo/selectAll`, method: 'POST' })
    .then(({ text }) => Answer(JSON.parse(text)))
    .catch(() => undefined)
  if (!answer) throw new Lost(FAILED, page)
  if (!answer.success) throw refusal(answer.msg || FAILED)
  return answer.data
}
