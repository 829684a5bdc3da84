import { accounts } from '../core/accounts.ts'
import { now } from '../core/clock.ts'

interface Notice {
  id: number
  userId: number
  /** 0 system message, 1 commission, 2 announcement, 3 friend request. */
  MsgType: 0 | 1 | 2 | 3
  title: string
  text: string
  time: number
  isRead: boolean
}

export const notices: Notice[] = []
export const maintenance = { isOn: false }

export function addNotice(userId: number, MsgType: Notice['MsgType'], title: string, text: string) {
  notices.push({ id: notices.length + 1, userId, MsgType, title, text, time: now(), isRead: false })
}

/** Somebody's notices of one kind, the newest first. */
export const noticesOf = (userId: number, MsgType: Notice['MsgType']) =>
  notices.filter(notice => notice.userId === userId && notice.MsgType === MsgType).reverse()
export function readNotices(userId: number, MsgType: Notice['MsgType']) {
  for (const notice of noticesOf(userId, MsgType)) notice.isRead = true
}

export function announce(title: string, text: string) {
  for (const account of accounts) addNotice(account.UserId, 2, title, text)
}

/** The message for a user's socket: the unread count of each kind, or the number 1 when there is none. */
export function unreadCounts(userId: string) {
  const counts = [0, 1, 2, 3].map(MsgType => ({
    MsgType,
    Number: notices.filter(notice => String(notice.userId) === userId && notice.MsgType === MsgType && !notice.isRead)
      .length,
  }))
  return counts.some(count => count.Number) ? counts : 1
}
