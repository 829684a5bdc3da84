/** 138****5678; anything that doesn't begin like a phone number stays as it is. */
export const formatPhone = <T>(text: T) =>
  (typeof text === 'string' ? text.replace(/^(\d{3})\d{4}(?=\d)/, '$1****') : text) as T

/** First and last four digits of a card number. */
export const formatCard = (text: unknown) =>
  typeof text === 'string' && /^\d{12,}$/.test(text) ? `${text.slice(0, 4)} **** **** ${text.slice(-4)}` : text

/** Standard Base64 of a text, whatever letters it holds. */
export const base64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)))

/** A number cut, not rounded, to some decimals. */
export function numFixed(value: number | string | null | undefined, digits: number) {
  const [whole, decimals = ''] = String(value ?? 0).split('.')
  return digits ? `${whole}.${decimals.slice(0, digits).padEnd(digits, '0')}` : whole
}

/** A positive amount with two decimals; nothing for the rest. */
export const mathNum = (value: number | string | null | undefined) =>
  Number(value) > 0 ? Number(value).toFixed(2) : ''

/** YYYY-MM-DD in Chinese; a time after it stays. */
export const dateFilter = (text?: string) => (text ? `${text.replace('-', '年').replace('-', '月')}日` : '')
/** The same without the time. */
export const dateFilte = (text?: string) => dateFilter(text?.split(' ')[0])
/** YYYY-MM as YYYY年MM. */
export const dateFilters = (text?: string) => text?.replace('-', '年') ?? ''

export const two = (part: number) => String(part).padStart(2, '0')

/** A time stamp, in seconds or milliseconds, in local time. */
export function formaDate(stamp: number | string, pattern = '') {
  const time = new Date(Number(String(stamp).padEnd(13, '0')))
  const date = [time.getFullYear(), two(time.getMonth() + 1), two(time.getDate())].join('-')
  if (pattern.toLowerCase() === 'yyyy-mm-dd') return date
  return `${date} ${[time.getHours(), time.getMinutes(), time.getSeconds()].map(two).join(':')}`
}

/** The current month as YYYY-MM. */
export const thisMonth = () => formaDate(Date.now(), 'yyyy-mm-dd').slice(0, 7)

/** How long ago a moment (in ms) was. */
export function handleDate(stamp: number) {
  const minutes = Math.floor((Date.now() - stamp) / 60000)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (days > 30) return formaDate(stamp, 'yyyy-mm-dd')
  if (days > 1) return `${days}天前`
  if (days === 1) return '昨天'
  if (hours >= 1) return `${hours}小时前`
  return minutes >= 5 ? `${minutes}分钟前` : '刚刚'
}
