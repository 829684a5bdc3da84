import { reactive } from 'vue'
import { isSame } from '@/shell/api/record'
import type { OwnCoupon } from './coupon'

/** The coupon for the set meal that is being ordered, as its pages hand it to each other. It lives in memory only. */
export const ticketInfo = reactive({
  /** '' for none. */
  CouponsId: '' as OwnCoupon['CouponsId'],
  /** What it takes off, as a text. */
  Price: '',
})

export const setTicket = (CouponsId: OwnCoupon['CouponsId'] = '', Price = '') =>
  void Object.assign(ticketInfo, { CouponsId, Price })

/** Ids may be numbers in one response and texts in another. */
export const isTicket = ({ CouponsId }: OwnCoupon) => isSame(CouponsId, ticketInfo.CouponsId)
