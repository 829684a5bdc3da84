import { reactive } from 'vue'

/** The coupon for the set meal that is being ordered, as its pages hand it to each other. It lives in memory only. */
export const ticketInfo = reactive({
  /** '' for none. */
  CouponsId: '',
  /** What it takes off, as a text. */
  Price: '',
})

export const setTicket = (CouponsId?: string | null, Price?: string | null) =>
  void Object.assign(ticketInfo, { CouponsId: CouponsId ?? '', Price: Price ?? '' })

/** Ids may be numbers in one answer and texts in another. */
export const isTicket = ({ CouponsId }: { CouponsId: string }) => String(CouponsId) === String(ticketInfo.CouponsId)
