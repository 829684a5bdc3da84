import BatteryChargingFill from '~icons/mingcute/battery-charging-fill'
import ChargingPileFill from '~icons/mingcute/charging-pile-fill'
import CouponFill from '~icons/mingcute/coupon-fill'
import EbikeFill from '~icons/mingcute/ebike-fill'
import Vip2Fill from '~icons/mingcute/vip-2-fill'
import { memberLevel } from '../orders/member'

/** The member card for an amount in yuan; undefined when there is none. */
export function memberCard(member: number) {
  if (member <= 0) return
  const metal = memberLevel(member).slice(0, 2)
  return { look: metal as CardLook, name: `朔贝${metal}卡`, describe: `平台通用，享受${metal}权益` }
}

/** The looks of a card: the two colours of its gradient, its text colour and its icon. */
export const looks = {
  骑行: ['#e5f7ec', '#9edbb6', '#0b5a2d', EbikeFill],
  换电: ['#fff2d9', '#ffcf87', '#743b00', BatteryChargingFill],
  充电: ['#e0f6f6', '#95d8d8', '#0a5454', ChargingPileFill],
  代金: ['#ffece7', '#ffbeb0', '#7d2314', CouponFill],
  青铜: ['#fae9dc', '#e0b08c', '#5a2f13', Vip2Fill],
  白银: ['#f7f8fa', '#c6cdd8', '#363e4c', Vip2Fill],
  黄金: ['#fdf0d2', '#e9c17c', '#623c0c', Vip2Fill],
  铂金: ['#4a5162', '#20252f', '#f6e6c4', Vip2Fill],
} as const
export type CardLook = keyof typeof looks
