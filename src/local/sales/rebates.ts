import { id, optional, type Read, record, text } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'

/** A product of the partner, at his price for our members. Prices are in yuan and shown as they are written. */
export const RebateGoods = record({
  SkuId: id,
  SkuName: text,
  SkuImageUrl: text,
  ReducePrice: text,
  ShuobeiPrice: text,
  MaterialUrl: text,
  CouponLink: optional(text),
  CouponGetEndTime: optional(text),
})
export type RebateGoods = Read<typeof RebateGoods>

/** The link that was opened last. It names the user who gets the rebate. */
export const JDurl = personal(() => '')

/** The address by which the partner's app opens a link. One of another kind is such an address itself. */
export function deepLink(link: string) {
  const [scheme] = /^https?:\/\//.exec(link) ?? []
  if (!scheme) return encodeURI(link)
  const params = JSON.stringify({ category: 'jump', des: 'getCoupon', url: link.slice(scheme.length) })
  return encodeURI(`openApp.jdMobile://virtual?params=${params}`)
}

/** A price with its cents as the partner writes them: 9.9, but 20.00. */
export function memberPrice(price: string) {
  const [whole, cents = '00'] = (price || '0').split('.')
  return [whole, cents]
}
