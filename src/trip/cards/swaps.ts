import { number, type Read, record, text } from '@/shell/api/record'
import { askForLatest } from './records'

const SwapPurchase = record({
  shop: text,
  /** In yuan. */
  pay: number,
  /** How many battery swaps. */
  frequency: number,
  createTime: text,
})
/** Battery swaps that a rider has bought at a shop. */
export type SwapPurchase = Read<typeof SwapPurchase>

export const askForPurchases = async (userId: unknown) =>
  (await askForLatest(SwapPurchase, '/BuyElectricity/selectAll', { userId })) ?? []

const Gift = record({
  id: text,
  /** How many battery swaps. */
  frequency: number,
  /** The phone number of the giver, and that of the receiver. */
  reprintPhone: text,
  receivePhone: text,
  status: number,
  createTime: text,
})
/** Battery swaps that one rider gives another. */
export type Gift = Read<typeof Gift>

/** After this come the states claimed, withdrawn, returned and expired. */
const WAITING = 0
export const isWaiting = ({ status }: Gift) => status === WAITING

const paths = { given: 'giftRecord', received: 'receiveRecords' }
export const askForGifts = async (side: keyof typeof paths, phone: string) =>
  (await askForLatest(Gift, `/OrderFrequencyIncreaseController/${paths[side]}`, { phone })) ?? []
