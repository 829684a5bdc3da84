import { reactive } from 'vue'

/** The coupon for the set meal that is being ordered, as its pages hand it to each other. It lives in memory only. */
export const ticketInfo = reactive({
  /** '' for none. */
  CouponsId: '',
  /** What it takes off, as a text. */
  Price: '',
})

export const setTicket = (CouponsId = '', Price = '') => void Object.assign(ticketInfo, { CouponsId, Price })
