import { list, number, optional, type Read, record, text } from '@/shell/api/record'
import { rentals } from '@/shell/rental/rentals'
import { theRider } from '@/shell/rental/riderLogin'
import { tripCall } from '@/shell/rental/tripCall'
import { BY_WECHAT } from '../topUp'

type State = [kind: 'act' | 'wait' | 'done' | 'closed', text: string]

/** A top-up or a withdrawal. Amounts are in yuan. */
const MoneyRecord = record({
  paytype: number,
  identityType: optional(number),
  payment: number,
  paymoney: number,
  state: optional(number),
  creattime: text,
})
export type MoneyRecord = Read<typeof MoneyRecord>

/** In a month's top-ups the rows are the list itself, in its withdrawals they are in the list. */
const rows = (sent: unknown) => list(MoneyRecord)(Array.isArray(sent) ? sent : Object(sent).records)
/** A month's newest records, and its totals. */
const Month = record({ list: rows, sum: number, throughMoney: number, rejectMoney: number })
export type Month = Read<typeof Month>

/** What differs between the records of top-ups and of withdrawals. */
interface RecordKind {
  path: string
  list: 'topUps' | 'withdrawals'
  title: string
  /** The method of payment. */
  way: (record: MoneyRecord) => string | undefined
  amount: (record: MoneyRecord) => number
  states: State[]
  /** The totals that are shown. */
  sums: { caption: string; color?: string; field: 'sum' | 'throughMoney' | 'rejectMoney' }[]
}

const topUps: RecordKind = {
  path: '/RechargeList',
  list: 'topUps',
  title: '余额充值',
  way: ({ paytype }) => ['', '微信', '支付宝', 'app', 'H5'][paytype],
  amount: ({ payment }) => payment,
  states: [
    ['act', '未支付'],
    ['done', '已充值'],
    ['closed', '更新到余额'],
  ],
  sums: [{ caption: '充值', field: 'sum' }],
}
const withdrawals: RecordKind = {
  path: '/TransferList',
  list: 'withdrawals',
  title: '余额提现',
  way: ({ identityType }) => ['支付宝', '微信', '银行卡'][identityType ?? -1],
  amount: ({ paymoney }) => paymoney,
  states: [
    ['wait', '发起提现'],
    ['wait', '待审核'],
    ['done', '提现成功'],
    ['act', '已驳回'],
    ['act', '提现失败'],
    ['act', '提现失败'],
  ],
  sums: [
    { caption: '已提现', color: 'text-done', field: 'throughMoney' },
    { caption: '已驳回', color: 'text-act', field: 'rejectMoney' },
  ],
}
const { newer, older } = rentals
export const recordKinds: Record<string, RecordKind> = {
  [newer.pages.topUps]: topUps,
  [newer.pages.withdrawals]: withdrawals,
  [older.pages.topUps]: {
    ...topUps,
    // BY_WECHAT is the type for payments in the app
    way: ({ paytype }) => ([1, BY_WECHAT].includes(paytype) ? '微信' : '支付宝'),
  },
  [older.pages.withdrawals]: {
    ...withdrawals,
    way: ({ identityType }) => (identityType ? '微信' : '支付宝'),
    sums: [{ caption: '提现', field: 'sum' }],
  },
}

/** The newest records of a month; no more than these are shown. */
export async function askForRecords({ path }: RecordKind, dateStr: string) {
  await theRider()
  return tripCall(path, { pageNum: 1, pageSize: 10, dateStr }).then(Month)
}
