import { number, record } from '@/shell/api/record'
import { tripCall } from '@/shell/api/tripCall'
import { theRider } from '@/shell/session/rider'

// The types of cards on the older pages, as the rental side numbers them.
export const MEMBER = 1
export const VOUCHER = 2
export const RIDING = 4

/** One of the rider's cards, with what is left on it in yuan. */
const Card = record({ remainingAmount: number })

/** Undefined when the rider has no such card. */
export async function askForCard(type: number) {
  const { id: userId } = await theRider()
  return tripCall('/MemberCardPackage/selectByUserType', { type, userId }).then(Card)
}
