import { $request } from '@/shell/api/request'
import type { RideAnswer } from './order'

/** The server's numbers for the two kinds of rides. At most one of each is under way. */
export const NOW = 1
export const RESERVED = 2

export const askForOpenRide = (orderType: string | number, showLoading = false) =>
  $request<RideAnswer>({ url: 'Travel/GetOrderInProgress', method: 'POST', data: { orderType }, showLoading })
export const askForRide = (orderId: string) =>
  $request<RideAnswer>({ url: 'Travel/GetOrderInfo', method: 'POST', data: { orderId }, showLoading: false })
