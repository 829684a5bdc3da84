import { ref } from 'vue'
import { complete } from '@/shell/api/answer'
import { usePagedList, type Page } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'

export interface RideListItem {
  OrderId: string
  CarTypeName: string
  OrderTypeName: string
  CreationTime: string
  OrderStateName: string
  StartName: string
  EndName: string
  OrderTotalFee: number
}

/** The lists that the server has: all rides, and those that can still be invoiced. */
export const ALL = 0
export const INVOICEABLE = 1

/** Counts what was done to rides here: a list that is older loads again. */
export const changes = ref(0)

export const askForTrips = (orderQuery: number, page: Page) =>
  $request<{ List: RideListItem[]; TotalCount: number } | null>({
    url: 'Travel/OrderList',
    method: 'POST',
    data: { ...page, month: '', orderQuery },
    showLoading: false,
  })

export const useRides = (orderQuery: number) =>
  usePagedList<RideListItem>(page => askForTrips(orderQuery, page), {
    size: 15,
    id: ({ OrderId }) => OrderId,
    read: row =>
      complete(row, {
        numbers: ['OrderTotalFee'],
        texts: ['CarTypeName', 'OrderTypeName', 'CreationTime', 'OrderStateName', 'StartName', 'EndName'],
      }),
  })
