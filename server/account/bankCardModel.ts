import { perUser } from '../core/accounts.ts'

interface BankCard {
  Id: string
  BankCardName: string
  BankCardTypeIdStr: string
  BankCardNumber: string
  /** Addresses of the bank's logo and of the card's background. */
  BankCardIcon: string
  BankCardBackground: string
  accountName: string
}

export const bankCardsOf = perUser((): BankCard[] => [])

const drawing = (size: string, content: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size}">${content}</svg>`)}`

/** Banks with the character of their logo and the two colours of their cards. */
export const banks = [
  ['中国工商银行', '工', '#d94b50', '#a92a36'],
  ['中国农业银行', '农', '#22a184', '#10705d'],
  ['中国银行', '中', '#c8454f', '#8f2433'],
  ['中国建设银行', '建', '#3b7dd8', '#1f4f9c'],
  ['交通银行', '交', '#4463b0', '#26387c'],
  ['招商银行', '招', '#e0575b', '#b32d3c'],
  ['中国邮政储蓄银行', '邮', '#2a9a5d', '#14693c'],
  ['平安银行', '平', '#f28040', '#d2551d'],
].map(([BankCardName, sign, from, to], index) => ({
  Id: `b${index + 1}`,
  BankCardName,
  BankCardIcon: drawing(
    '48 48',
    `<path fill="#fff" d="M0 0h48v48H0z"/><text x="24" y="33" text-anchor="middle" font-size="25" font-weight="700" font-family="sans-serif" fill="${from}">${sign}</text>`,
  ),
  BankCardBackground: drawing(
    '343 150',
    `<linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><path fill="url(#g)" d="M0 0h343v150H0z"/><g fill="#fff" opacity=".07"><circle cx="300" cy="20" r="90"/><circle cx="330" cy="120" r="70"/></g>`,
  ),
}))
