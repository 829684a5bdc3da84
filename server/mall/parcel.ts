import { stamp } from '../core/clock.ts'
import { shops } from './catalogue.ts'
import type { Order } from './orderModel.ts'

/** 1 collected, 2 on its way, 3 signed for. */
type ParcelState = 1 | 2 | 3

/** A parcel arrives a minute after it was sent, or at once when the buyer has it already. */
function scans({ sent, second, received, ShopId, ShopName, address }: Order) {
  const from = shops.find(shop => shop.ShopId === ShopId)?.ShopCityName ?? '深圳'
  const to = address?.City.replace(/市$/, '') || '本地'
  const steps: [seconds: number, state: ParcelState, text: string][] = [
    [0, 1, `【${from}】朔贝速运已揽收${ShopName || '朔贝乐'}的包裹`],
    [10, 2, `【${from}】包裹已离开${from}分拨中心，发往${to}`],
    [25, 2, `【${to}】包裹已到达${to}转运中心`],
    [40, 2, `【${to}】快递员正在派送，请保持电话畅通`],
    [60, 3, `【${to}】包裹已签收，感谢使用朔贝速运`],
  ]
  return steps
    .map(([seconds, State, text]) => ({ time: Math.min(sent + seconds * second, received || Infinity), State, text }))
    .filter(({ time }) => time <= Date.now())
}

/** The scans of an order's parcel, the oldest first, for its buyer and its shop. */
export function trackParcel(order: Order) {
  const done = order.sent ? scans(order) : []
  if (!done.length) return { Success: false, Reason: '暂无物流信息，请稍后再试', State: 0, Traces: [] }
  return {
    Success: true,
    Reason: '',
    State: done[done.length - 1].State,
    ShipperName: '朔贝速运',
    ShipperCode: 'SBSY',
    LogisticCode: `SB${order.OrderCode.slice(2)}`,
    Traces: done.map(({ time, text }) => ({ AcceptTime: stamp(time), AcceptStation: text })),
  }
}
