import { complete, listOf } from '@/shell/api/answer'
import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'

/** States of an order, as the rental side numbers them. */
export const UNPAID = 0
export const PAID = 2

/** A member card that the rider has ordered. */
export interface CardOrder {
  id: string
  /** In yuan. */
  payment: number
  state: number
  paytime: string
  creattime: string
}

export async function askForCardOrders(page: { pageNum: number; pageSize: number }) {
  const { id: uid } = await theRider()
  const { ok, msg, data } = await $http('/GetMember', { ...page, uid, state: PAID }, { json: true })
  const read = (order: CardOrder) =>
    complete(order, { numbers: ['payment', 'state'], texts: ['id', 'paytime', 'creattime'] })
  const orders = listOf<CardOrder>(data?.records).map(read)
  return { ok, msg, orders, isLast: orders.length < page.pageSize }
}
