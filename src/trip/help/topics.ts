import type { Paging } from '@/shell/api/pagedList'
import { id, list, record, text } from '@/shell/api/record'
import { tripCall } from '@/shell/rental/tripCall'

/** Topics of questions with the server's numbers. Complaints have the same topics, numbered from 1. */
export const topics = [
  { text: '账号问题', typeId: 1 },
  { text: '订单问题', typeId: 2 },
  { text: '充电宝', typeId: 3 },
  { text: '出行服务', typeId: 4 },
  { text: '其他问题', typeId: 15 },
]

const Questions = record({ voList: list(record({ id, headline: text })) })
/** The questions on a topic; only the first page is shown. */
export async function askForQuestions(typeId: number, { pageIndex: pageNum, pageSize }: Paging) {
  const query = { pageNum, pageSize, typeId }
  const answer = await tripCall('/PopConsult/EQuestionList', query, { method: 'GET' }).then(Questions)
  return { List: answer?.voList ?? [], TotalCount: 0 }
}
