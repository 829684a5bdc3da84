import type { ChatMessage } from '@/platform/chatClient'
import { dateOf, dateTimeOf } from '@/shell/text/text'

const MINUTE = 60000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
/** Weeks begin on Sunday at midnight UTC, as in other versions of the app. */
const week = (stamp: number) => Math.floor((Math.floor(stamp / DAY) + 4) / 7)

/** The short text above a chat bubble for the moment when it was sent. */
export function chatTime(stamp: number) {
  const [date, clock] = dateTimeOf(stamp).split(' ')
  const time = clock.slice(0, 'HH:mm'.length)
  const now = Date.now()
  const age = now - stamp
  const days = (Date.parse(dateOf(now)) - Date.parse(date)) / DAY
  if (age <= MINUTE) return '刚刚'
  if (age <= HOUR) return `${Math.floor(age / MINUTE)}分钟前`
  if (days === 0) return time
  if (days === 1) return `昨天 ${time}`
  if (age < 7 * DAY && week(stamp) === week(now)) return `周${'日一二三四五六'[new Date(stamp).getDay()]} ${time}`
  const day = date.replaceAll('-', '/')
  return age < 360 * DAY ? `${day.slice('YYYY/'.length)} ${time}` : day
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
