import { complete, listOf } from '@/shell/api/answer'
import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'

/** A member card that the rider has ordered. */
export interface CardOrder {
  id: string
  /** In yuan. */
  payment: number
  /** 0 not paid, 2 paid. */
  state: number
  paytime: string
  creattime: string
}

const PAID = 2

export async function askForCardOrders(page: { pageNum: number; pageSize: number }) {
  const { id: uid } = await theRider()
  const { ok, msg, data } = await $http('/GetMember', { ...page, uid, state: PAID }, { json: true })
  const read = (order: CardOrder) =>
    complete(order, { numbers: ['payment', 'state'], texts: ['id', 'paytime', 'creattime'] })
  return { ok, msg, orders: listOf<CardOrder>(data?.records).map(read) }
}
