import { type PickedFile, postFile } from '@/platform/media'
import { Lost } from '@/shell/api/errors'
import { lists } from '@/shell/api/lists'
import { once } from '@/shell/api/once'
import { flag, record, text } from '@/shell/api/record'
import { refusal } from '@/shell/api/refused'
import { topPage } from '@/shell/page/navigation'
import { TRIP_OLDER_URL } from '@/shell/settings'
import { isRiderPhone } from '@/shell/text/checks'

interface Complaint {
  /** Index of its topic. */
  index: number
  describe: string
  name: string
  phone: string
}

/** Validates a complaint: the message for the first missing field, or ''. */
export function missingIn({ phone, describe, name }: Complaint, photo?: PickedFile) {
  if (!isRiderPhone(phone)) return '手机号输入有误'
  if (!describe.trim()) return '请对您遇到的问题进行描述'
  if (!photo) return '请选择一张能说明问题的照片上传'
  return name.trim() ? '' : '请留下您的联系名称'
}

const Answer = record({ success: flag, msg: text })
/** Sends a complaint with its photo. The endpoint takes no token. */
export async function sendComplaint({ index, describe, name, phone }: Complaint, photo: PickedFile) {
  const fields = { contactWay: phone, describe, typeId: String(index + 1), userName: name }
  await once('complaint', { list: lists.complaints }, async () => {
    const answer = await postFile(`${TRIP_OLDER_URL}/PopConsult/addComplaint`, 'file', photo, fields)
      .then(({ text }) => Answer(JSON.parse(text)))
      .catch(() => {
        throw new Lost('出错了', topPage.value?.key)
      })
    if (!answer?.success) throw refusal(answer?.msg || '出错了')
  })
}
