import { computed } from 'vue'
import { list, number, record } from '../api/record'
import { personal } from '../store/personal'
import { conversations } from './chat'

/** Unread counts by kind: system messages, commission notices, announcements and friend requests. */
type Counts = Partial<Record<`messageNum${0 | 1 | 2 | 3}` | 'SumCount', number>>
/** Empty without a connection. */
export const messageNum = personal<Counts>(() => ({}))

/** The number on the messages tab: notices and chats. */
export const allCount = computed(() => {
  const { SumCount } = messageNum.value
  const chats = conversations.value.reduce((sum, { unreadCount }) => sum + unreadCount, 0)
  return SumCount === undefined ? 0 : SumCount + chats
})

const Sent = list(record({ MsgType: number, Number: number }))
/** Unread counts as the server sends them; anything but a filled list means that nothing is unread. */
export function countUnread(message: unknown): Counts {
  const rows = Sent(message)
  if (!rows.length) return { messageNum0: 0, messageNum1: 0, messageNum2: 0, messageNum3: 0, SumCount: 0 }
  const counts: Counts = { SumCount: 0 }
  for (const { MsgType, Number: unread } of rows) {
    if (MsgType === 4) continue
    if (MsgType >= 0 && MsgType <= 3) counts[`messageNum${MsgType as 0 | 1 | 2 | 3}`] = unread
    counts.SumCount! += unread
  }
  return counts
}
