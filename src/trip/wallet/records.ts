import { complete, listOf } from '@/shell/api/answer'
import { notice } from '@/shell/page/dialogs'
import { pageOf, type Page } from '@/shell/api/pagedList'
import { rentals } from '@/shell/session/rentals'
import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'
import { BY_WECHAT } from '../topUp'

type State = [kind: 'act' | 'wait' | 'done' | 'closed', text: string]

/** A sum that a rider has paid in or out. Amounts are in yuan. */
interface MoneyRecord {
  paytype: number
  identityType: number
  payment: number
  paymoney: number
  state: number
  creattime: string
}

/** What differs between the records of top-ups and of withdrawals. */
interface RecordKind {
  path: string
  title: string
  /** The way that the money went. */
  way: (record: MoneyRecord) => string | undefined
  amount: (record: MoneyRecord) => number
  states: State[]
  rows: (data: any) => unknown
  /** What all of the month comes to. */
  sums: (data: any) => { caption: string; color: string; amount?: number }[]
  /** The latest of the month are all there is to see. */
  isShort?: boolean
}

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
  rows: data => data?.list,
  sums: data => [{ caption: '充值', color: '', amount: data?.sum }],
}
const withdrawals: RecordKind = {
  path: '/TransferList',
  title: '余额提现',
  way: ({ identityType }) => ['支付宝', '微信', '银行卡'][identityType],
  amount: ({ paymoney }) => paymoney,
  states: [
    ['wait', '发起提现'],
    ['wait', '待审核'],
    ['done', '提现成功'],
    ['act', '已驳回'],
    ['act', '提现失败'],
    ['act', '提现失败'],
  ],
  rows: data => data?.list?.records,
  sums: data => [
    { caption: '已提现', color: 'text-done', amount: data?.throughMoney },
    { caption: '已驳回', color: 'text-act', amount: data?.rejectMoney },
  ],
}
const { newer, older } = rentals
export const recordKinds: Record<string, RecordKind> = {
  [newer.pages.topUps]: topUps,
  [newer.pages.withdrawals]: withdrawals,
  [older.pages.topUps]: {
    ...topUps,
    // in the app he pays by WeChat too
    way: ({ paytype }) => ([1, BY_WECHAT].includes(Number(paytype)) ? '微信' : '支付宝'),
    isShort: true,
  },
  [older.pages.withdrawals]: {
    ...withdrawals,
    way: ({ identityType }) => (Number(identityType ?? 0) ? '微信' : '支付宝'),
    sums: data => [{ caption: '提现', color: '', amount: data?.sum }],
    isShort: true,
  },
}

const readRecord = (record: MoneyRecord): MoneyRecord =>
  complete(record, { numbers: ['payment', 'paymoney'], texts: ['creattime'] })

/** A page of a month's records. */
export async function askForRecords({ path, rows, isShort }: RecordKind, dateStr: string, page: Page) {
  await theRider()
  const { ok, msg, data } = await $http(path, { pageNum: page.pageIndex, pageSize: page.pageSize, dateStr })
  if (!ok) notice(msg)
  const List = listOf<MoneyRecord>(rows(data)).map(readRecord)
  return {
    ErrorCode: ok ? 200 : 500,
    Msg: msg,
    Data: isShort ? { List, TotalCount: List.length } : pageOf(List, page),
    data,
  }
}
