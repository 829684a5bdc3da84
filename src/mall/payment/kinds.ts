import type { QueryInput } from '@/shell/page/navigation'
import type { PayType } from '@/shell/store/appStore'

/** What is being paid. */
export interface Bill {
  /** 1 to 12, or "movie"; undefined when no page has handed anything over. */
  kind?: number | 'movie'
  orderId: string | string[]
  /** In yuan. Nothing can be paid while it isn't known. */
  price?: number
  /** The moment from which it can't be paid any more; without one it has no count-down. */
  deadline?: number
  /** What the selling page said of its goods. */
  goods: PayType
  /** Payments that were begun for it, and whether each is still asked about. */
  begun: Map<string, boolean>
  /** The payment of which the other app says that it is paid, while the server has yet to say so. */
  confirming?: string
  /** The balance before a payment from it whose answer got lost. */
  balanceBefore?: number
  /** Set once it is paid. */
  paid?: PaidAnswer
}

/** What the server tells of a payment that went through; which fields there are depends on what was paid. */
export interface PaidAnswer {
  PayOrderID?: string
  GeneralCouponMoney?: number | string
  OrderID?: string
  /** Names a member card that was bought as a gift. */
  orderID?: string
  MoviesMyTicketsUrl?: string
}

interface KindOfPayment {
  /** The endpoint that creates the payment. */
  create: string | ((bill: Bill) => string)
  /** What it takes beside the way to pay. */
  body: (bill: Bill, userPayPwd: string) => object
  businessType?: number
  /** The page that owns the result. */
  result: (paid: PaidAnswer) => [path: string, query?: QueryInput]
  /** That page lies so many pages below this one when the payment was made in the app. */
  below?: number
}

/** An order of a feature whose payments one endpoint creates. */
const service = (businessType: number) => ({
  create: 'pay/InitiatePayment',
  businessType,
  body: ({ orderId, price }: Bill, userPayPwd: string) => ({ orderId, amount: price, userPayPwd, businessType }),
})
const billHome = () => ['communityPage/lifepay/lifepayhome'] as [string]

export const kinds: Record<number | 'movie', KindOfPayment> = {
  // stored-value card; one without an id is an amount that the user typed
  1: {
    create: 'PayRechargeableCard/CreateRechargeableCardPayOrder',
    body: ({ price, goods }) => ({
      rechargeableCardID: goods.cardID ?? '',
      payMoney: price,
      pUserID: goods.pUserID ?? '',
    }),
    result: () => ['shopPage/order/refillcard'],
  },
  // member card
  2: {
    create: 'PayMembershipCard/CreateMembershipCardPayOrder',
    body: ({ goods }, userPayPwd) => ({
      userPayPwd,
      membershipCardID: goods.cardID ?? '',
      pUserID: goods.pUserID ?? '',
      GiveMemberCard: goods.GiveMemberCard,
    }),
    result: () => ['shopPage/order/membercard', { dredge: 1 }],
  },
  // recommender level
  3: {
    create: 'PayPartner/CreatePayOrder',
    body: ({ goods }, userPayPwd) => ({
      userPayPwd,
      partnerTaskID: goods.cardID ?? '',
      pUserID: goods.pUserID ?? '',
      partnerJoiningProvince: goods.partnerJoiningProvince ?? '',
      partnerJoiningCity: goods.partnerJoiningCity ?? '',
      partnerJoiningArea: goods.partnerJoiningArea ?? '',
    }),
    result: ({ OrderID }) => ['navPage/partner/partner', { orderID: OrderID }],
  },
  // orders of the mall and of shops nearby
  4: {
    create: 'Pay/AddPayOutOrder',
    body: ({ orderId, price }, userPayPwd) => ({ ordersId: orderId, amount: price, userPayPwd }),
    result: () => ['shopPage/orderModule/order'],
  },
  // phone and fuel-card top-up
  5: { ...service(1), result: () => ['shopPage/thirdparty/telcharge'], below: 1 },
  6: { ...service(2), result: () => ['shopPage/thirdparty/refuel'], below: 1 },
  // water, electricity and gas
  7: { ...service(3), result: billHome, below: 2 },
  8: { ...service(4), result: billHome, below: 2 },
  9: { ...service(5), result: billHome, below: 2 },
  // air ticket, ride
  10: { ...service(7), result: () => ['navPage/ticket/order'] },
  11: { ...service(9), result: () => ['navPage/taking/takorder'] },
  // gift: a coupon, or goods
  12: {
    create: ({ goods }) => (goods.giftType === 1 ? 'Orders/AddGiftCouponsOrders' : 'Orders/AddGiftProductOrders'),
    body: ({ price, goods }, userPayPwd) => ({
      userPayPwd,
      buyGiftCertificate: true,
      charmvalueGiftId: goods.charmvalueGiftId ?? '',
      ...(goods.giftType === 1
        ? { associated: goods.associated ?? '', giftName: goods.giftName ?? '', amount: price }
        : { productId: goods.productId ?? '', productSpecsId: goods.productSpecsId ?? '' }),
    }),
    result: () => ['communityPage/mine/discounts/discounts', { ids: 1 }],
  },
  movie: {
    ...service(8),
    result: ({ MoviesMyTicketsUrl }) => ['navPage/codePage/webview', { viewUrl: MoviesMyTicketsUrl }],
  },
}
