import { complete, listOf } from '@/shell/api/answer'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { theRider } from '@/shell/session/rider'
import { useTrips } from '@/shell/store/riderSession'
import { $http, refusal } from '@/shell/api/tripRequest'

/** A rented e-bike or battery, or the wait for one. Sums are in yuan. */
export interface RentalOrder {
  id: string
  /** 0 and 1 wait for a device, 2 in use, 3 frozen, above that finished. */
  state: number
  /** 1 e-bike, 2 battery. */
  dtype: number
  /** 2 by the hour, 3 by the day, 0 by the month. */
  btype: number
  /** The shop, the package, its price and its deposit. */
  mshop: string
  meal: string
  paymeal: number
  meal_paydeposit: number
  /** In hours. */
  service_time: number
  settlementpayment: number
  /** The device. */
  number: string
  creattime: string
  opentime: string
  /** When it was frozen or given back. */
  settementtime: string
  /** Prices of the package. */
  [price: string]: string | number
}

export const readOrder = (order: RentalOrder): RentalOrder =>
  complete(order, {
    numbers: ['state', 'dtype', 'btype', 'paymeal', 'meal_paydeposit', 'service_time', 'settlementpayment'],
    texts: ['id', 'mshop', 'meal', 'number', 'creattime', 'opentime', 'settementtime'],
  })

/** The rider's orders, the newest first. `filter` may hold `pageNum`, `pageSize`, `shop`, `state` and `type`. */
export async function askForOrders(filter: Record<string, unknown>, lost?: string) {
  const { id: uid } = await theRider()
  const { ok, msg, data } = await $http('/MealOrderController/OrderList', { uid, ...filter }, { json: true, lost })
  return { ok, msg, orders: listOf<RentalOrder>(data?.records).map(readOrder) }
}

export const isWaiting = ({ state }: RentalOrder) => state === 0
export const isRunning = ({ state }: RentalOrder) => state === 2 || state === 3

/** The page of a rented device, also while it is frozen. */
export const devicePage = ({ dtype }: RentalOrder) =>
  dtype === 1 ? 'trip/pages/MyNewCar/MyNewCar' : 'trip/pages/MyNewBattery/MyNewBattery'

/** What keeps a rider from renting: a group that he rents for, a device that he has, or one that he waits for. */
function obstacle(orders: RentalOrder[], isInGroup: boolean | null, groupAlone: boolean) {
  if (isInGroup && (groupAlone || orders.length)) return 'group'
  return orders.find(isRunning) ?? orders.find(isWaiting)
}

interface Check {
  /** The orders that count. */
  filter: Record<string, unknown>
  /** Whoever rents for a group rents nothing else, even without an order. */
  groupAlone?: boolean
}

/** Whether the rider may rent something. Otherwise he is told what stands in the way, and led there or back. */
export async function mayRent(
  { confirmDialog, redirectTo, navigateBack }: Page,
  { filter, groupAlone = false }: Check,
) {
  const { ok, msg, orders } = await askForOrders(filter)
  if (!ok) throw refusal(msg)
  const found = obstacle(orders, useTrips().groupState, groupAlone)
  if (!found) return true
  const ask = (title: string, content: string, confirmText: string) =>
    confirmDialog({ title, content, confirmText, cancelText: '返回' })
  if (found === 'group') {
    const looks = await ask('温馨提示', '当前已有团租订单，无法使用该功能', '去查看')
    if (looks) notice('敬请期待')
    if (!looks || groupAlone) await navigateBack()
  } else if (isRunning(found)) {
    if (await ask('', '当前有正在租赁的设备，是否去查看', '去查看')) await redirectTo(devicePage(found))
    else await navigateBack()
  } else if (await ask('温馨提示', '您已有待绑电池车辆记录', '查看订单'))
    await redirectTo('trip/pages/travelOrder/travelOrder', { current: found.dtype })
  else await navigateBack()
  return false
}
