import QRCode from 'qrcode'
import { COMPLETED, PAID, RECEIVED, SENT, UNPAID } from '../../src/mall/orders/states.ts'
import { yuan } from '../../src/shell/text/money.ts'
import { type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import { storedFile } from '../core/files.ts'
import { didTask } from '../core/tasks.ts'
import {
  cancelOrder,
  completeOrder,
  confirmReceipt,
  findOrder,
  hideOrder,
  type Order,
  ordersOf,
  showCode,
} from './orderModel.ts'
import { trackParcel } from './parcel.ts'
import { addReview } from './reviewModel.ts'

const isLocal = (order: Order) => order.ShopType === 2

/** The orders of each tab of the list, by its `orderStatus`. */
const filters: Record<number, (order: Order) => boolean> = {
  0: () => true,
  1: order => order.ProcessStatus === UNPAID,
  2: order => order.ProcessStatus === PAID && !isLocal(order),
  3: order => order.ProcessStatus === SENT,
  4: order => order.ProcessStatus === RECEIVED,
  5: order => order.ProcessStatus === COMPLETED,
  7: order => order.ProcessStatus === PAID && isLocal(order),
}

const orderRecord = (order: Order) => ({
  OrdersId: order.OrdersId,
  OrderCode: order.OrderCode,
  ShopId: order.ShopId,
  ShopType: order.ShopType,
  ShopName: order.ShopName,
  ShopPortraitImageUrl: order.ShopPortraitImageUrl,
  ProcessStatus: order.ProcessStatus,
  OrderStatus: order.OrderStatus,
  CancelOrderRole: order.CancelOrderRole,
  CancelReason: order.CancelReason,
  DenialReason: order.DenialReason,
  Remarks: null,
  CreationTime: stamp(order.created).replace(' ', 'T'),
  SendGoodsTime: order.sent ? stamp(order.sent) : null,
  AmountTotal: yuan(order.total),
  AmountSubTotal: yuan(order.toPay),
  DiscountedTotal: yuan(order.discount),
  CarbonIntegralDeductionRMB: yuan(order.carbonDiscount ?? 0),
  CommonActivityDiscountAmount: yuan(order.activityDiscount ?? 0),
  Freight: yuan(order.freight),
  PaymentMethod: order.PaymentMethod,
  OrderRemarks: order.OrderRemarks ?? '',
  RecommenderProductOrder: !!order.isExchange,
  ...order.address,
  OrderProductResultList: order.lines,
})

const named = (call: SignedInCall) => findOrder(call.user, call.text('ordersId'))

/** The code of a set meal is valid for so many days after the payment. */
export const CODE_DAYS = 90

export const orders: Controller = {
  'Orders/GetOrdersList': signedIn(call => {
    const isWanted = filters[call.number('orderStatus')] ?? refuse('订单状态有误')
    return paged(ordersOf(call.user).filter(isWanted).map(orderRecord), call)
  }),
  'Orders/GetOrdersInfo': signedIn(call => orderRecord(named(call))),
  'Orders/CancelOrder': signedIn(call => {
    const reason = call.text('cancelReason')
    if (!reason) refuse('请输入取消原因')
    cancelOrder(named(call), reason.slice(0, 50))
  }),
  'Orders/UserDeleteOrder': signedIn(call => hideOrder(named(call))),
  'Orders/ConfirmReceipt': signedIn(call => confirmReceipt(named(call))),
  'Orders/GetLogisticsTrack': signedIn(call => trackParcel(named(call))),

  'Orders/GetSetMealVerificationCode': signedIn(async call => {
    const order = named(call)
    // the picture is part of the response: anybody could load it from an address
    const VerificationCode = await QRCode.toDataURL(showCode(order), { margin: 1, width: 400 })
    const ValidPeriod = stamp(order.paid + CODE_DAYS * 86400000)
    return { ShopName: order.ShopName, OrderCode: order.OrderCode, VerificationCode, ValidPeriod }
  }),

  'ProductReviews/AddProductReviews': signedIn(call => {
    const order = named(call)
    const given = call.records('userProductReviews')
    const isWhole = given.length === order.lines.length && call.text('shopId') === order.ShopId
    if (!isWhole || given.some((review, at) => review.text('productId') !== order.lines[at].ProductId))
      refuse('评价内容与订单不符')
    for (const review of given) {
      const [score, comment, pictures] = [
        review.number('score'),
        review.text('productComment'),
        review.list('imageUrl'),
      ]
      if (!(score >= 1 && score <= 5)) refuse('请选择评分')
      if (!comment || [...comment].length > 200) refuse('评价内容需在1至200字之间')
      if (pictures.length > 3 || !pictures.every(storedFile)) refuse('图片上传有误，请重试')
    }
    completeOrder(order)
    didTask(call.user, '评价已购商品', order.OrdersId)
    given.forEach((review, at) => {
      const IsAnonymous = review.flag('isAnonymous')
      addReview({
        ProductId: order.lines[at].ProductId,
        UserName: IsAnonymous ? '' : call.user.UserName,
        UserPicture: IsAnonymous ? '' : call.user.UserPicture,
        IsAnonymous,
        Score: review.number('score'),
        CreationTime: stamp(now()),
        ProductSpecs: order.lines[at].ProductSpecs,
        ProductComment: review.text('productComment'),
        ImageUrl: review.list('imageUrl'),
        ShopReply: '',
      })
    })
  }),
}
