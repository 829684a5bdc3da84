import { number, record } from '@/shell/api/record'
import { refusal } from '@/shell/api/refused'
import { theRider } from '@/shell/rental/riderLogin'
import { $http } from '@/shell/rental/tripCall'

// The types of cards on the older pages, as the rental side numbers them.
export const MEMBER = 1
export const VOUCHER = 2
export const RIDING = 4

/** One of the rider's cards, with what is left on it in yuan. */
const Card = record({ remainingAmount: number })

/** A rider who has no such card reads why, which the server also says where it doesn't refuse. */
export async function askForCard(type: number) {
  const { id: userId } = await theRider()
  const { ok, msg, data } = await $http('/MemberCardPackage/selectByUserType', { type, userId })
  const card = ok && Card(data)
  if (!card) throw refusal(msg || '您还没有该卡')
  return card
}
