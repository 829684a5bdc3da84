import type { List } from '@/shell/api/doubts'
import { lists } from '@/shell/api/lists'
import type { QueryInput } from '@/shell/page/navigation'
import { paths } from '@/shell/page/paths'
import { COUPON } from '../coupons/coupons'
import { AS_GIFT, type Bill, type Payment } from './bill'
import { PaymentKind } from './paymentKind'
import type { PayMethod } from './useMethods'

interface KindOfPayment {
  /** The endpoint that creates the payment. */
  create: string | ((bill: Bill) => string)
  /** The fields it takes beside the payment method. The pay password is typed later, and only when the balance pays. */
  body: (bill: Bill) => object
  /** Where its user sees what he has bought. */
  list: List | ((bill: Bill) => List)
  /** The page that owns the result. */
  result: (paid: Partial<Pick<Payment, 'OrderID'>>) => [path: string, query?: QueryInput]
  /** How many pages below the payment page that page is already open. */
  below?: number
}

/** An order of a feature whose payments one endpoint creates. */
const service = (businessType: number, list: List) => ({
  list,
  create: 'pay/InitiatePayment',
  body: ({ orderId, price }: Bill) => ({ orderId, amount: price, userPayPwd: '', businessType }),
})
const householdBill = (businessType: number): KindOfPayment => ({
  ...service(businessType, lists.bills),
  result: () => ['communityPage/lifepay/lifepayhome'],
  below: 2,
})

export const kinds: Record<number | 'movie', KindOfPayment> = {
  [PaymentKind.STORED_VALUE_CARD]: {
    create: 'PayRechargeableCard/CreateRechargeableCardPayOrder',
    body: ({ price, goods }) => ({
      // a typed amount belongs to no card
      rechargeableCardID: goods.cardID ?? '',
      payMoney: price,
      pUserID: goods.pUserID ?? '',
    }),
    list: lists.balance,
    result: () => [paths.refillCards],
  },
  [PaymentKind.MEMBER_CARD]: {
    create: 'PayMembershipCard/CreateMembershipCardPayOrder',
    body: ({ goods }) => ({
      userPayPwd: '',
      membershipCardID: goods.cardID ?? '',
      pUserID: goods.pUserID ?? '',
      GiveMemberCard: goods.GiveMemberCard,
    }),
    list: ({ goods }) => (goods.GiveMemberCard === AS_GIFT ? lists.cardBag : lists.membership),
    result: () => [paths.memberCards, { dredge: 1 }],
  },
  [PaymentKind.PARTNER_LEVEL]: {
    create: 'PayPartner/CreatePayOrder',
    body: ({ goods }) => ({
      userPayPwd: '',
      partnerTaskID: goods.cardID ?? '',
      pUserID: goods.pUserID ?? '',
      partnerJoiningProvince: goods.partnerJoiningProvince ?? '',
      partnerJoiningCity: goods.partnerJoiningCity ?? '',
      partnerJoiningArea: goods.partnerJoiningArea ?? '',
    }),
    list: lists.level,
    result: ({ OrderID }) => [paths.partner, { orderID: OrderID }],
  },
  [PaymentKind.ORDER]: {
    create: 'Pay/AddPayOutOrder',
    body: ({ orderId, price }) => ({ ordersId: orderId, amount: price, userPayPwd: '' }),
    list: lists.orders,
    result: () => [paths.orders],
  },
  [PaymentKind.PHONE_TOP_UP]: {
    ...service(1, lists.phones),
    result: () => ['shopPage/thirdparty/telcharge'],
    below: 1,
  },
  [PaymentKind.FUEL_TOP_UP]: { ...service(2, lists.fuelCards), result: () => ['shopPage/thirdparty/refuel'], below: 1 },
  [PaymentKind.WATER]: householdBill(3),
  [PaymentKind.ELECTRICITY]: householdBill(4),
  [PaymentKind.GAS]: householdBill(5),
  [PaymentKind.FLIGHT]: { ...service(7, lists.flights), result: () => ['navPage/ticket/order'] },
  [PaymentKind.RIDE]: { ...service(9, lists.rides), result: () => ['navPage/taking/takorder'] },
  [PaymentKind.GIFT]: {
    create: ({ goods }) => (goods.giftType === COUPON ? 'Orders/AddGiftCouponsOrders' : 'Orders/AddGiftProductOrders'),
    body: ({ price, goods }) => ({
      userPayPwd: '',
      buyGiftCertificate: true,
      charmvalueGiftId: goods.charmvalueGiftId ?? '',
      ...(goods.giftType === COUPON
        ? { associated: goods.associated ?? '', giftName: goods.giftName ?? '', amount: price }
        : { productId: goods.productId ?? '', productSpecsId: goods.productSpecsId ?? '' }),
    }),
    list: lists.gifts,
    result: () => [paths.coupons, { ids: 1 }],
  },
  movie: { ...service(8, lists.tickets), result: () => ['navPage/codePage/webview'] },
}

/** The call that creates a payment. */
export function creation(bill: Bill, { PayType, PayMethodId }: PayMethod) {
  const { create, body } = kinds[bill.kind!]
  return {
    url: typeof create === 'string' ? create : create(bill),
    data: { payType: PayType, payMethodId: PayMethodId, ...body(bill) },
  }
}

/**
 * The page that follows a payment on the web. Anybody can write such an address, so it never leads to a payment or to a
 * web page.
 */
export const pageAfterWeb = (query: Record<string, string | undefined>) =>
  kinds[Number(query.payOrderTypeEnum)]?.result(query)
