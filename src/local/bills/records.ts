import { complete, listOf } from '@/shell/answer'
import { $request } from '@/shell/request'
import { formatCard, formatPhone } from '@/shell/text'

/** A kind of payment for an account outside. All have the same records; this is how they differ. */
export interface Service {
  /** The server's name for it. */
  name: string
  /** The pages of its record list and of one order. */
  list: string
  detail: string
  /** What a record is called, where it isn't called by its item. */
  title?: string
  /** An account as it stands in the list. */
  account: (number: string) => string
  empty: string
  amountLabel: string
  accountLabel: string
  /** An account as it stands in the order. */
  fullAccount: (number: string) => string
}

const card = (number: string) => String(formatCard(number))

export const bills: Service = {
  name: 'WaterCoal',
  list: 'communityPage/lifepay/payrecord',
  detail: 'communityPage/lifepay/lifepaydetails',
  account: number => `户号 ${formatPhone(number)}`,
  empty: '暂无缴费记录',
  amountLabel: '充值费用：',
  accountLabel: '充值卡号：',
  fullAccount: card,
}
export const phones: Service = {
  name: 'MobileRecharge',
  list: 'shopPage/thirdparty/chargelist',
  detail: 'shopPage/thirdparty/chargedetails',
  account: formatPhone,
  empty: '暂无充值记录',
  amountLabel: '充值话费：',
  accountLabel: '充值号码：',
  fullAccount: formatPhone,
}
export const fuelCards: Service = {
  name: 'Gascard',
  list: 'shopPage/thirdparty/cheerlist',
  detail: 'shopPage/thirdparty/cheerdetails',
  title: '中石化油卡充值',
  account: card,
  empty: '暂无充值记录',
  amountLabel: '充值油费：',
  accountLabel: '充值卡号：',
  fullAccount: card,
}

/** The service to which a page of records belongs. */
export const serviceOf = (path: string) =>
  [bills, phones, fuelCards].find(({ list, detail }) => path === list || path === detail)!

/** The kinds of bills, by the numbers that their records have. */
export const costList = [
  { costTitle: '全部费种', orderType: '0' },
  { costTitle: '水费', orderType: '3' },
  { costTitle: '电费', orderType: '4' },
  { costTitle: '燃气费', orderType: '5' },
]

export interface BillRecord {
  OrderId: string
  ElifeItemName: string
  /** The yuan paid for a bill; top-ups have the price of their item. */
  AmountTotal?: number | string
  ElifeItemPrice?: number | string
  CreationTime: string
  RechargeAccount: string
  /** Some servers leave it out of the list. */
  OrderStatusName: string
}

export const readRecord = (record: BillRecord): BillRecord =>
  complete(record, { texts: ['ElifeItemName', 'CreationTime', 'RechargeAccount', 'OrderStatusName'] })
export const priceOf = ({ AmountTotal, ElifeItemPrice }: BillRecord) => AmountTotal ?? ElifeItemPrice

export const askForRecords = (
  { name }: Service,
  data: { pageIndex: number; pageSize: number; month: string; orderType?: string },
  showLoading = true,
) =>
  $request<{ List: BillRecord[]; TotalCount: number } | null>({
    url: `${name}/OrderList`,
    method: 'POST',
    data,
    showLoading,
  })

/** An account that the person has paid for before. Fuel cards also tell their holder. */
interface Account {
  AccountNumber: string
  GasCardName: string
  GasCardTel: string
}

/** The account that pages begin with: the last one, or nothing. */
export async function lastAccount({ name }: Service, data = {}): Promise<Account | undefined> {
  const { Data } = await $request({ url: `${name}/GetAccountRecord`, method: 'POST', data })
  const [last] = listOf<Account>(Data?.AccountList)
  return last && complete(last, { texts: ['AccountNumber', 'GasCardName', 'GasCardTel'] })
}

export interface BillOrder {
  AmountTotal: number | string
  OrderStatusName: string
  PayMethodName: string
  ProductDescription: string
  RechargeAmount: string
  RechargeAccount: string
  CreationTime: string
  OrderCode: string
}

export const askForOrder = ({ name }: Service, orderId?: string) =>
  $request<BillOrder | null>({ url: `${name}/GetOrder`, method: 'POST', data: { orderId } })
