import type { QueryInput } from '@/shell/page/navigation'
import { COUPON } from '../coupons/coupons'
import type { Bill, Payment } from './bill'
import { PaymentKind } from './paymentKind'
import type { PayMethod } from './useMethods'

interface KindOfPayment {
  /** The endpoint that creates the payment. */
  create: string | ((bill: Bill) => string)
  /** What it takes beside the way to pay. */
  body: (bill: Bill, userPayPwd: string) => object
  /** The page that owns the result. */
  result: (paid: Partial<Pick<Payment, 'OrderID'>>) => [path: string, query?: QueryInput]
  /** That page lies so many pages under the payment page, which leads back to it. */
  below?: number
}

/** An order of a feature whose payments one endpoint creates. */
const service = (businessType: number) => ({
  create: 'pay/InitiatePayment',
  body: ({ orderId, price }: Bill, userPayPwd: string) => ({ orderId, amount: price, userPayPwd, businessType }),
})
const householdBill = (businessType: number): KindOfPayment => ({
  ...service(businessType),
  result: () => ['communityPage/lifepay/lifepayhome'],
  below: 2,
})

export const kinds: Record<number | 'movie', KindOfPayment> = {
  [PaymentKind.STORED_VALUE_CARD]: {
    create: 'PayRechargeableCard/CreateRechargeableCardPayOrder',
    body: ({ price, goods }) => ({
      // an amount that somebody has typed is on no card
      rechargeableCardID: goods.cardID ?? '',
      payMoney: price,
      pUserID: goods.pUserID ?? '',
    }),
    result: () => ['shopPage/order/refillcard'],
  },
  [PaymentKind.MEMBER_CARD]: {
    create: 'PayMembershipCard/CreateMembershipCardPayOrder',
    body: ({ goods }, userPayPwd) => ({
      userPayPwd,
      membershipCardID: goods.cardID ?? '',
      pUserID: goods.pUserID ?? '',
      GiveMemberCard: goods.GiveMemberCard,
    }),
    result: () => ['shopPage/order/membercard', { dredge: 1 }],
  },
  [PaymentKind.PARTNER_LEVEL]: {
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
  [PaymentKind.ORDER]: {
    create: 'Pay/AddPayOutOrder',
    body: ({ orderId, price }, userPayPwd) => ({ ordersId: orderId, amount: price, userPayPwd }),
    result: () => ['shopPage/orderModule/order'],
  },
  [PaymentKind.PHONE_TOP_UP]: { ...service(1), result: () => ['shopPage/thirdparty/telcharge'], below: 1 },
  [PaymentKind.FUEL_TOP_UP]: { ...service(2), result: () => ['shopPage/thirdparty/refuel'], below: 1 },
  [PaymentKind.WATER]: householdBill(3),
  [PaymentKind.ELECTRICITY]: householdBill(4),
  [PaymentKind.GAS]: householdBill(5),
  [PaymentKind.FLIGHT]: { ...service(7), result: () => ['navPage/ticket/order'] },
  [PaymentKind.RIDE]: { ...service(9), result: () => ['navPage/taking/takorder'] },
  [PaymentKind.GIFT]: {
    create: ({ goods }) => (goods.giftType === COUPON ? 'Orders/AddGiftCouponsOrders' : 'Orders/AddGiftProductOrders'),
    body: ({ price, goods }, userPayPwd) => ({
      userPayPwd,
      buyGiftCertificate: true,
      charmvalueGiftId: goods.charmvalueGiftId ?? '',
      ...(goods.giftType === COUPON
        ? { associated: goods.associated ?? '', giftName: goods.giftName ?? '', amount: price }
        : { productId: goods.productId ?? '', productSpecsId: goods.productSpecsId ?? '' }),
    }),
    result: () => ['communityPage/mine/discounts/discounts', { ids: 1 }],
  },
  movie: { ...service(8), result: () => ['navPage/codePage/webview'] },
}

/** The call that creates a payment. The password travels as its digest, and only when the balance pays. */
export function creation(bill: Bill, { PayType, PayMethodId }: PayMethod, userPayPwd: string) {
  const { create, body } = kinds[bill.kind!]
  return {
    url: typeof create === 'string' ? create : create(bill),
    data: { payType: PayType, payMethodId: PayMethodId, ...body(bill, userPayPwd) },
  }
}

/**
 * The page that a return from the web leads to where no app lies around it. Anybody can write such an address, so it
 * brings nobody an order to pay, nor a web page.
 */
export const pageAfterWeb = (query: Record<string, string | undefined>) =>
  kinds[Number(query.payOrderTypeEnum)]?.result(query)
