import { complete, listOf } from '@/shell/api/answer'
import { notice } from '@/shell/page/dialogs'
import { pageOf, type Page } from '@/shell/api/pagedList'
import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'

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
export const recordKinds = {
  'trip/pages/RechargeRecord/RechargeRecord': {
    path: '/RechargeList',
    title: '余额充值',
    /** The way that the money went. */
    way: ({ paytype }: MoneyRecord) => ['', '微信', '支付宝', 'app', 'H5'][paytype],
    amount: ({ payment }: MoneyRecord) => payment,
    states: [
      ['act', '未支付'],
      ['done', '已充值'],
      ['closed', '更新到余额'],
    ] as State[],
    rows: (data: any) => data?.list,
    sums: (data: any) => [{ caption: '充值', color: '', amount: data?.sum }],
  },
  'trip/pages/WithdrawalsRecord/WithdrawalsRecord': {
    path: '/TransferList',
    title: '余额提现',
    way: ({ identityType }: MoneyRecord) => ['支付宝', '微信', '银行卡'][identityType],
    amount: ({ paymoney }: MoneyRecord) => paymoney,
    states: [
      ['wait', '发起提现'],
      ['wait', '待审核'],
      ['done', '提现成功'],
      ['act', '已驳回'],
      ['act', '提现失败'],
      ['act', '提现失败'],
    ] as State[],
    rows: (data: any) => data?.list?.records,
    sums: (data: any) => [
      { caption: '已提现', color: 'text-done', amount: data?.throughMoney },
      { caption: '已驳回', color: 'text-act', amount: data?.rejectMoney },
    ],
  },
}
type RecordKind = (typeof recordKinds)[keyof typeof recordKinds]

const readRecord = (record: MoneyRecord): MoneyRecord =>
  complete(record, { numbers: ['payment', 'paymoney'], texts: ['creattime'] })

/** A page of a month's records. */
export async function askForRecords({ path, rows }: RecordKind, dateStr: string, page: Page) {
  await theRider()
  const { ok, msg, data } = await $http(path, { pageNum: page.pageIndex, pageSize: page.pageSize, dateStr })
  if (!ok) notice(msg)
  const List = listOf<MoneyRecord>(rows(data)).map(readRecord)
  return { ErrorCode: ok ? 200 : 500, Msg: msg, Data: pageOf(List, page), data }
}
