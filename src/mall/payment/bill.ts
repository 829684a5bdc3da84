import { reactive } from 'vue'
import { personal } from '@/shell/store/personal'
import { cents, yuan } from '@/shell/text/money'
import { PaymentKind } from './paymentKind'

export type Id = string | number

/** What a page has sold, as it hands it to the payment page. */
export interface Purchase {
  /** Its `PaymentKind`. */
  payOrderTypeEnum: number
  /** In yuan. */
  payprice: number | string
  /** How long it can be paid, in ms; without it there's no hurry. */
  paytime?: number
  /** A card, or what somebody joins the recommenders with. */
  cardID?: Id
  /** Who has brought the buyer. */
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
export interface MovieOrder {
  PaymentMoney: number | string
  MovieName: string
  CinemaName: string
  MoviePlayTime: string
  HallType: string
  SeatName: string
  CinemaAddress: string
  /** Where the tickets are sent to, and the web page that shows them. */
  TicketPhone: string
  MoviesMyTicketsUrl: string
}

/** What the server tells of a payment that went through; which fields there are depends on what was paid. */
export interface PaidAnswer {
  PayOrderID?: string
  /** What the general coupons are worth that come with a stored-value card. */
  GeneralCouponMoney?: number | string
  OrderID?: string
  /** Names a member card that was bought as a gift. */
  orderID?: string
  MoviesMyTicketsUrl?: string
}

/** What is to be paid, and how far that is. */
export interface Bill {
  /** A `PaymentKind`; undefined when nothing has been sold. */
  kind?: number | 'movie'
  /** The order, or several that are paid together; '' for what comes into being with its payment. */
  orderId: string | string[]
  /** In yuan. Nothing can be paid while it isn't known. */
  price?: number
  /** The moment from which it can't be paid any more; without one it has no count-down. */
  deadline?: number
  goods: Partial<Purchase>
  movie?: MovieOrder
  /** Payments that were begun for it, and whether each is still asked about. */
  begun: Map<string, boolean>
  /** The payment of which the other app says that it is paid, while the server has yet to say so. */
  confirming?: string
  /** The page of the payment server that collects it, once there is one. */
  webPage?: string
  /** Set once it is paid. */
  paid?: PaidAnswer
}

const newBill = (known: Partial<Bill> = {}): Bill => reactive({ orderId: '', goods: {}, begun: new Map(), ...known })

/** The bill that the person is about to pay. */
export const currentBill = personal(newBill)

/** An amount in yuan, which may have come as a text; undefined for what is none. */
export function amountOf(given?: number | string | null) {
  const value = yuan(cents(given))
  return (given ?? '') !== '' && value >= 0 ? value : undefined
}

export const billFor = (goods: Purchase, orderId: string | string[] = '', now = Date.now()) =>
  newBill({
    kind: goods.payOrderTypeEnum,
    orderId,
    price: amountOf(goods.payprice),
    deadline: goods.paytime === undefined ? undefined : now + goods.paytime,
    goods,
  })

/** The bill of an order that the payment page's address names. What a cinema order costs is the server's to tell. */
export function billNamedBy({ shuobei_orderid, ticketOrder, ticketAmount }: Record<string, string | undefined>) {
  if (shuobei_orderid) return newBill({ kind: 'movie', orderId: shuobei_orderid })
  if (ticketOrder) return newBill({ kind: PaymentKind.FLIGHT, orderId: ticketOrder, price: amountOf(ticketAmount) })
}

/** What is paid for, each by itself: orders that were to be paid together can be paid one by one. */
export function thingsOn({ orderId, goods }: Bill): unknown[] {
  if (orderId.length) return [orderId].flat()
  // it is the same card whoever has brought the buyer, and the same level wherever he joins
  const { pUserID, partnerJoiningProvince, partnerJoiningCity, partnerJoiningArea, ...thing } = goods
  return [thing]
}

/** The time left as hours, minutes and seconds. */
export function clock(ms: number) {
  const seconds = Math.ceil(Math.max(0, ms) / 1000)
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60].map(part => String(Math.floor(part)).padStart(2, '0'))
}
