import { complete, listOf } from '@/shell/answer'
import { cents } from '@/shell/money'
import type { Page } from '@/shell/page'
import { $request } from '@/shell/request'

export interface FlightOrder {
  OrderId: string
  OrdersStatusName: string
  FromStationName: string
  ToStationName: string
  TotalAmount: number | string
  FlightNo: string
  OrderDescribe: string
}
export interface FlightOrderDetail extends FlightOrder {
  OrdersStatus: number | string
  WaitingPay: boolean
  /** Seconds. */
  PayCountDown: number
  RefundTicket: boolean
  /** With the day. */
  DepartureTime: string
  ArrivalTime: string
  FlightCompanyName: string
  SeatName: string
  AircraftPlaneType: string
  PassengersList: { PassengerName: string; CertificatesNumber: string }[]
  TicketContactTel: string
  OrderTime: string
  OrderCode: string
}

/** The two lists of orders, by the numbers that the server gives them. */
export const AHEAD = 2
export const PAST = 1

/** A refund has been asked for, and the airline looks at it. */
export const IN_REVIEW = 70

export const readOrder = <Order extends FlightOrder>(order: Order) =>
  complete(order, {
    texts: ['OrdersStatusName', 'FromStationName', 'ToStationName', 'FlightNo', 'OrderDescribe'],
  })

export const askForOrders = (OrderDataType: number, page: { pageIndex: number; pageSize: number }) =>
  $request<{ List: FlightOrder[]; TotalCount: number } | null>({
    url: 'Aircraft/OrderList',
    method: 'POST',
    data: { PageIndex: page.pageIndex, PageSize: page.pageSize, OrderDataType },
    showLoading: false,
  })

export const askForOrder = (OrderId?: string) =>
  $request<FlightOrderDetail | null>({ url: 'Aircraft/GetOrder', method: 'POST', data: { OrderId } })

/** An order as it is sent, as far as it tells itself from others. */
interface Wanted {
  FlightNo: string
  DepartureDate: string
  PaymentMoney: number
  ContactTel: string
  PassagersList: { PassengerName: string }[]
}

/** The order that is there for the same people on the same flight, and waits to be paid. */
export async function findUnpaid({ FlightNo, DepartureDate, PaymentMoney, ContactTel, PassagersList }: Wanted) {
  const { Data } = await askForOrders(AHEAD, { pageIndex: 1, pageSize: 10 })
  const names = (people: { PassengerName: string }[]) => people.map(({ PassengerName }) => PassengerName).join()
  for (const { OrderId, ...row } of listOf<FlightOrder>(Data?.List)) {
    if (row.FlightNo !== FlightNo || cents(row.TotalAmount) !== cents(PaymentMoney)) continue
    const order = (await askForOrder(OrderId)).Data
    const isSame =
      order?.WaitingPay &&
      order.TicketContactTel === ContactTel &&
      String(order.DepartureTime).startsWith(DepartureDate) &&
      names(listOf(order.PassengersList)) === names(PassagersList)
    if (isSame) return { ErrorCode: 200, Msg: '', Data: { OrderId, PaymentMoney } }
  }
}

/** Puts the payment page in place of the one that sold or showed the order. */
export const payFor = (page: Page, ticketOrder: string, ticketAmount: number | string) =>
  page.redirectTo('shopPage/order/payment', { ticketOrder, ticketAmount })
