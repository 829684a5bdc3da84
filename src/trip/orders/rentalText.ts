import { chinaMoment } from '@/shell/text/chinaTime'
import { priceText } from '@/shell/text/money'
import { BIKE, BY_DAY, BY_HOUR, BY_MONTH, FROZEN, IN_USE, PLACED, type RentalOrder, TAKEN } from '../order'

/** Whether the rider may cancel the order. It must not have a device yet; older orders are never in state `TAKEN`. */
export const canCancel = ({ dtype, state }: RentalOrder, isOlder = false) =>
  state === PLACED || (state === TAKEN && dtype !== BIKE && !isOlder)

/** The kind and the text of an order's state for lists. */
export function stateOf(order: RentalOrder, isOlder = false): ['wait' | 'done' | 'act', string] {
  const { state } = order
  if (canCancel(order, isOlder)) return ['wait', '待绑电池']
  if (state === IN_USE) return ['done', '使用中']
  return state === FROZEN ? ['act', '冻结中'] : ['done', '已完成']
}

/** The name of a package by its unit of time. */
export const formatbtype = (btype: number) =>
  ({ [BY_HOUR]: '分时套餐', [BY_DAY]: '日租套餐', [BY_MONTH]: '包月套餐' })[btype] ?? ''

/** The prices of an order that is charged by the time used. */
export function pricesOf(order: RentalOrder, comma = ',') {
  const units = [
    ['hour', '小时'],
    ['day', '天'],
    ['week', '星期'],
    ['halfmonth', '15天'],
    ['month', '每月'],
  ] as const
  const prices = units.flatMap(([name, unit]) => (order[name] ? `${priceText(order[name])}元/${unit}` : []))
  const cap = order.month ? `，每月封顶${priceText(order.month)}元` : ''
  return `${prices.join(comma)}。使用时长越多优惠越多${cap}。`
}

/** The pricing rules of a newer order. */
export function rulesOf(order: RentalOrder) {
  const { btype, service_time: hours } = order
  const deposit = `预授权${priceText(order.meal_paydeposit)}元，`
  if (btype === BY_MONTH) return deposit + pricesOf(order, '，')
  const [rent, rate, length] =
    btype === BY_HOUR
      ? [`${priceText(order.hour)}元/小时`, priceText(order.hour_over), `${hours}小时`]
      : [`${priceText(order.day)}元/天`, priceText(order.day_over), `${hours / 24}天`]
  if (btype !== BY_HOUR && btype !== BY_DAY) return ''
  return `${rent}，超时按${rate}元/小时收取，${deposit}当前套餐下单${length}后，按${rate}元/小时收取`
}

/** How long the shop has to bind a device. Only then can a newer order be cancelled. */
export const MINUTE = 60000

/**
 * The time that the shop has left to bind a device, in milliseconds. `creattime` is the server's: when the phone's
 * clock is behind, the result is limited to `wait`.
 */
export function waitLeft(creattime: string, now: number, wait = MINUTE) {
  const left = chinaMoment(creattime) + wait - now
  return left > 0 ? Math.min(left, wait) : 0
}

/** The same for older orders. */
const PENDING = 20 * 60000
/** The time that is left of it, in milliseconds. An order without a time counts as new. */
export const pendingLeft = ({ creattime }: RentalOrder, now = Date.now()) =>
  creattime ? waitLeft(creattime, now, PENDING) : PENDING
