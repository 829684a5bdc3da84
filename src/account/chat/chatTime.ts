import dayjs from 'dayjs'
import type { ChatMessage } from '@/platform/chatClient'

const MINUTE = 60000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
/** Weeks begin on Sunday at midnight UTC, as in other versions of the app. */
const week = (stamp: number) => Math.floor((Math.floor(stamp / DAY) + 4) / 7)

/** The short text above a chat bubble for the moment when it was sent. */
export function chatTime(stamp: number) {
  const time = dayjs(stamp)
  const now = dayjs()
  const age = now.diff(time)
  const days = now.startOf('day').diff(time.startOf('day'), 'day')
  if (age <= MINUTE) return '刚刚'
  if (age <= HOUR) return `${Math.floor(age / MINUTE)}分钟前`
  if (days === 0) return time.format('HH:mm')
  if (days === 1) return time.format('昨天 HH:mm')
  if (age < 7 * DAY && week(stamp) === week(now.valueOf()))
    return `周${'日一二三四五六'[time.day()]} ${time.format('HH:mm')}`
  return time.format(age < 360 * DAY ? 'MM/DD HH:mm' : 'YYYY/MM/DD')
}

/** In seconds. */
const PAUSE = 300
/** The text above messages: only the first one and those after a pause have their time there. */
export const timesAbove = <Message extends Pick<ChatMessage, 'time'>>(messages: Message[]) =>
  new Map(
    messages
      .filter(({ time }, index) => !index || time - messages[index - 1].time >= PAUSE)
      .map(message => [message, chatTime(message.time * 1000)]),
  )
