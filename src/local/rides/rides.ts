import { call, quietCall } from '@/shell/api/call'
import { lists } from '@/shell/api/lists'
import { lookAt } from '@/shell/api/once'
import { useList } from '@/shell/api/pagedList'
import { id, number, paged, type Read, record, text } from '@/shell/api/record'
import { RideOrder } from './order'

/** The server's numbers for the two kinds of rides. At most one of each is under way. */
export const NOW = 1
export const RESERVED = 2

/** The ride that is under way; without one `IsSuccess` is false. */
export const askForOpenRide = (orderType: string | number, showLoading = false) =>
  call('Travel/GetOrderInProgress', { orderType }, { showLoading }).then(RideOrder)
export const askForRide = (orderId: RideOrder['OrderId']) =>
  quietCall('Travel/GetOrderInfo', { orderId }).then(RideOrder)

/** A ride in a list. */
export const RideRow = record({
  OrderId: id,
  CarTypeName: text,
  OrderTypeName: text,
  CreationTime: text,
  OrderStateName: text,
  StartName: text,
  EndName: text,
  OrderTotalFee: number,
})
export type RideRow = Read<typeof RideRow>

/** The server's lists: all rides, and those that can still be invoiced. */
export const ALL = 0
export const INVOICEABLE = 1

export const useRides = (orderQuery: number) =>
  useList(page => quietCall('Travel/OrderList', { ...page, month: '', orderQuery }).then(paged(RideRow)), {
    size: 15,
    id: ({ OrderId }) => OrderId,
    looking: () => lookAt(orderQuery === INVOICEABLE ? lists.invoices : lists.rides),
  })
