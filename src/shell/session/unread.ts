import { list, number, record } from '../api/record'
import { personal } from '../store/personal'

/** Unread counts: system messages, commission notices, announcements, friend requests and chats. */
export interface MessageNum {
  messageNum0?: number
  messageNum1?: number
  messageNum2?: number
  messageNum3?: number
  SumCount?: number
  IMCount?: number
  allCount?: number
}
export const messageNum = personal<MessageNum>(() => ({}))

const Counts = list(record({ MsgType: number, Number: number }))

/** Unread counts as the server sends them; anything but a filled list means that nothing is unread. */
export function countUnread(message: unknown, IMCount: number): MessageNum {
  const counts: MessageNum = { SumCount: 0 }
  const rows = Counts(message)
  if (rows.length) {
    for (const { MsgType, Number: unread } of rows) {
      if (MsgType === 4) continue
      if (MsgType >= 0 && MsgType <= 3) counts[`messageNum${MsgType as 0 | 1 | 2 | 3}`] = unread
      counts.SumCount! += unread
    }
  } else Object.assign(counts, { messageNum0: 0, messageNum1: 0, messageNum2: 0, messageNum3: 0 })
  return { ...counts, IMCount, allCount: counts.SumCount! + IMCount }
}
