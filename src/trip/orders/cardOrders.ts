import { pageOf, type Paging } from '@/shell/api/pagedList'
import { list, number, type Read, record, text } from '@/shell/api/record'
import { theRider } from '@/shell/rental/riderLogin'
import { tripCall } from '@/shell/rental/tripCall'

/** States of a payment: not paid, and credited to the rider. In between the money is on its way. */
export const UNPAID = 0
export const ARRIVED = 2

/** An order of a member card, or a top-up. `payment` is in yuan. */
const CardOrder = record({ id: text, payment: number, state: number, paytime: text, creattime: text })
type CardOrder = Read<typeof CardOrder>

const fieldsOf = ({ pageIndex: pageNum, pageSize }: Paging) => ({ pageNum, pageSize })

const Cards = record({ records: list(CardOrder) })
export async function askForCardOrders(page: Paging) {
  const { id: uid } = await theRider()
  const answer = await tripCall('/GetMember', { ...fieldsOf(page), uid, state: ARRIVED }, { json: true }).then(Cards)
  return pageOf(answer?.records ?? [], page)
}

const TopUps = record({ list: list(CardOrder) })
/** The rider's top-ups of a month, also those that he hasn't paid. */
export async function askForTopUps(dateStr: string, page: Paging) {
  await theRider()
  const answer = await tripCall('/RechargeList', { ...fieldsOf(page), dateStr }).then(TopUps)
  return pageOf(answer?.list ?? [], page)
}
