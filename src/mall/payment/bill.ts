import { reactive } from 'vue'
import { type Id, number, type Read, record, recordIn, text, whole } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'
import { cents, yuan } from '@/shell/text/money'
import { PaymentKind } from './paymentKind'

/** What was sold, as the selling page hands it to the payment page. */
export interface Purchase {
  /** Its `PaymentKind`. */
  payOrderTypeEnum: number
  /** In yuan. */
  payprice: number | string
  /** How long it can be paid, in ms; undefined for any time. */
  paytime?: number
  /** A card, or a recommender's level. */
  cardID?: Id
  /** The recommender who has invited the buyer. */
  pUserID?: string
  /** Whom a member card is for: `FOR_ONESELF` or `AS_GIFT`. */
  GiveMemberCard?: number
  /** The region in which a recommender joins. */
  partnerJoiningProvince?: string
  partnerJoiningCity?: string
  partnerJoiningArea?: string
  /** A gift, and the coupon or the goods that it is. */
  giftType?: number
  charmvalueGiftId?: Id
  giftName?: string
  associated?: Id
  productId?: Id
  productSpecsId?: Id
}
export const FOR_ONESELF = 0
export const AS_GIFT = 2

/** A cinema order, made on the partner's web page. */
export const MovieOrder = record({
  /** A text, since a missing price must not read as 0. */
  PaymentMoney: text,
  MovieName: text,
  CinemaName: text,
  MoviePlayTime: text,
  HallType: text,
  SeatName: text,
  CinemaAddress: text,
  /** Where the tickets are sent to, and the web page that shows them. */
  TicketPhone: text,
  MoviesMyTicketsUrl: text,
})
export type MovieOrder = Read<typeof MovieOrder>

/** A payment, as it is created and as its status is reported. Which fields are set depends on what it pays for. */
export const Payment = record({
  PayOrderID: text,
  /** `PAID` once the money has arrived. */
  PayStatus: number,
  /** What the sheet of WeChat takes, as a record or its JSON text, and that of Alipay. */
  WxPayParam: sent => whole(typeof sent === 'string' ? recordIn(sent) : sent),
  OrderString: text,
  /** The mini program that collects it. */
  MinPayWeChatAppId: text,
  MinPayWeChatPayUrl: text,
  /** The web page that collects it, and its query. */
  ServerUrl: text,
  SendMsg: text,
  /** What the general coupons are worth that come with a stored-value card. */
  GeneralCouponMoney: text,
  /** The order of a recommender's level. */
  OrderID: text,
  /** Names a member card that was bought as a gift. */
  orderID: text,
  MoviesMyTicketsUrl: text,
})
export type Payment = Read<typeof Payment>
/** `PayStatus` of a payment that has arrived. */
export const PAID = 2

/** What is to be paid, and the state of its payments. */
export interface Bill {
  /** A `PaymentKind`; undefined when nothing has been sold. */
  kind?: number | 'movie'
  /** The order, or several that are paid together; '' for what is ordered by its payment. */
  orderId: Id | Id[]
  /** In yuan. The bill can't be paid while it is undefined. */
  price?: number
  /** The time at which it expires, undefined for never. */
  deadline?: number
  goods: Partial<Purchase>
  movie?: MovieOrder
  /** The ids of its orders. What is ordered by its payment has a number of its own. */
  id: string
  /** The page of the payment server that collects it, once there is one. */
  webPage?: string
  /** What that page has said of the payment. It only fills in what our own server leaves out. */
  said?: Partial<Payment>
  /** Set once it is paid. */
  paid?: Partial<Payment>
}

const newBill = ({ orderId = '', ...known }: Partial<Bill> = {}): Bill =>
  reactive({ orderId, id: [orderId].flat().join() || String(Math.random()), goods: {}, ...known })

/** The bill that the user is about to pay. */
export const currentBill = personal(newBill)

/** An amount in yuan, sent as a number or text; undefined for anything else. */
export function amountOf(given?: number | string | null) {
  const value = yuan(cents(given))
  return (given ?? '') !== '' && value >= 0 ? value : undefined
}

export const billFor = (goods: Purchase, orderId: Id | Id[] = '', now = Date.now()) =>
  newBill({
    kind: goods.payOrderTypeEnum,
    orderId,
    price: amountOf(goods.payprice),
    deadline: goods.paytime === undefined ? undefined : now + goods.paytime,
    goods,
  })

/** The bill of an order that the payment page's address names. The price of a cinema order comes from the server. */
export function billNamedBy({ shuobei_orderid, ticketOrder, ticketAmount }: Record<string, string | undefined>) {
  if (shuobei_orderid) return newBill({ kind: 'movie', orderId: shuobei_orderid })
  if (ticketOrder) return newBill({ kind: PaymentKind.FLIGHT, orderId: ticketOrder, price: amountOf(ticketAmount) })
}
