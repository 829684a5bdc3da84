import { complete } from '@/shell/api/answer'
import { askForRecords } from './records'

/** Battery swaps that a rider has bought at a shop, for so many yuan. */
export interface SwapPurchase {
  shop: string
  pay: number
  frequency: number
  createTime: string
}
export const askForPurchases = async (userId: unknown, lost?: string) =>
  (await askForRecords<SwapPurchase>('/BuyElectricity/selectAll', { userId }, { lost })).map(purchase =>
    complete(purchase, { numbers: ['pay', 'frequency'], texts: ['shop', 'createTime'] }),
  )

/** Battery swaps that one rider gives another. */
export interface Gift {
  id: string
  frequency: number
  /** Of the giver, and of the other one. */
  reprintPhone: string
  receivePhone: string
  status: number
  createTime: string
}
/** States of a gift, as the rental side numbers them. After these come withdrawn, returned and lapsed. */
const WAITING = 0
const CLAIMED = 1
export const isWaiting = ({ status }: Gift) => status === WAITING
export const isClaimed = ({ status }: Gift) => status === CLAIMED

const paths = { given: 'giftRecord', received: 'receiveRecords' }
export const askForGifts = async (side: keyof typeof paths, phone: string) =>
  (await askForRecords<Gift>(`/OrderFrequencyIncreaseController/${paths[side]}`, { phone })).map(gift =>
    complete(gift, { numbers: ['frequency', 'status'], texts: ['id', 'reprintPhone', 'receivePhone', 'createTime'] }),
  )
