import { list, number, optional, record, text, type Read } from '@/shell/api/record'
import { tripCall } from '@/shell/api/tripCall'
import { rentals } from '@/shell/session/rentals'
import { theRider } from '@/shell/session/rider'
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

/** A month's newest records, and its totals. */
interface Month {
  rows: MoneyRecord[]
  sums: { caption: string; color: string; amount?: number }[]
}

/** What differs between the records of top-ups and of withdrawals. */
interface RecordKind {
  path: string
  title: string
  /** The method of payment. */
  way: (record: MoneyRecord) => string | undefined
  amount: (record: MoneyRecord) => number
  states: State[]
  /** Without a response it has the captions of the totals only. */
  read: (sent?: unknown) => Month
}

const TopUps = record({ list: list(MoneyRecord), sum: number })
const Withdrawals = record({
  list: record({ records: list(MoneyRecord) }),
  sum: number,
  throughMoney: number,
  rejectMoney: number,
})
const topUps: RecordKind = {
  path: '/RechargeList',
  title: '余额充值',
  way: ({ paytype }) => ['', '微信', '支付宝', 'app', 'H5'][paytype],
  amount: ({ payment }) => payment,
  states: [
    ['act', '未支付'],
    ['done', '已充值'],
    ['closed', '更新到余额'],
  ],
  read(sent) {
    const month = TopUps(sent)
    return { rows: month?.list ?? [], sums: [{ caption: '充值', color: '', amount: month?.sum }] }
  },
}
const withdrawals: RecordKind = {
  path: '/TransferList',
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
  read(sent) {
    const month = Withdrawals(sent)
    const sums = [
      { caption: '已提现', color: 'text-done', amount: month?.throughMoney },
      { caption: '已驳回', color: 'text-act', amount: month?.rejectMoney },
    ]
    return { rows: month?.list?.records ?? [], sums }
  },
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
    read(sent) {
      const month = Withdrawals(sent)
      return { rows: month?.list?.records ?? [], sums: [{ caption: '提现', color: '', amount: month?.sum }] }
    },
  },
}

/** The newest records of a month; no more than these are shown. */
export async function askForRecords({ path, read }: RecordKind, dateStr: string) {
  await theRider()
  return tripCall(path, { pageNum: 1, pageSize: 10, dateStr }).then(read)
}
