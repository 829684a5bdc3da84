import { $request } from '@/shell/api/request'
import type { RideAnswer } from './order'

/** 1 is a ride now, 2 a reserved one; there is at most one of each. */
export const askForOpenRide = (orderType: string | number, showLoading = false) =>
  $request<RideAnswer>({ url: 'Travel/GetOrderInProgress', method: 'POST', data: { orderType }, showLoading })
export const askForRide = (orderId: string) =>
  $request<RideAnswer>({ url: 'Travel/GetOrderInfo', method: 'POST', data: { orderId }, showLoading: false })
