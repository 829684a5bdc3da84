import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'

// The rental side numbers the cards of its older pages.
export const MEMBER = 1
export const VOUCHER = 2
export const RIDING = 4

/** One of the rider's cards, with what is left on it in yuan. Nothing when he hasn't got it. */
export async function askForCard(type: number) {
  const { id: userId } = await theRider()
  return $http<{ remainingAmount: number } | null>('/MemberCardPackage/selectByUserType', { type, userId })
}
