import { complete, listOf } from '@/shell/api/answer'
import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'

/** States of an order, as the rental side numbers them. */
export const UNPAID = 0
export const PAID = 2

/** A member card that the rider has ordered, or money that he has paid in. */
export interface CardOrder {
  id: string
  /** In yuan. */
  payment: number
  state: number
  paytime: string
  creattime: string
}

interface OrderPage {
  pageNum: number
  pageSize: number
}
function answerOf(ok: boolean, msg: string, rows: unknown, { pageSize }: OrderPage) {
  const read = (order: CardOrder) =>
    complete(order, { numbers: ['payment', 'state'], texts: ['id', 'paytime', 'creattime'] })
  const orders = listOf<CardOrder>(rows).map(read)
  return { ok, msg, orders, isLast: orders.length < pageSize }
}

export async function askForCardOrders(page: OrderPage) {
  const { id: uid } = await theRider()
  const { ok, msg, data } = await $http('/GetMember', { ...page, uid, state: PAID }, { json: true })
  return answerOf(ok, msg, data?.records, page)
}

/** What the rider has paid in, or begun to, in a month. */
export async function askForTopUps(dateStr: string, page: OrderPage) {
  await theRider()
  const { ok, msg, data } = await $http('/RechargeList', { ...page, dateStr })
  return answerOf(ok, msg, data?.list, page)
}
