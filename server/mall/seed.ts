import { BALANCE, WECHAT } from '../../src/mall/payment/methods.ts'
import type { Account } from '../core/accounts.ts'
import { daysAgo, now } from '../core/clock.ts'
import { callsOf, PAY_PASSWORD, settle } from '../seedCalls.ts'
import { addNotice } from '../shell/notices.ts'
import { giveCoupon } from './couponModel.ts'
import { denyRefund, findOrder, writeOff } from './orderModel.ts'

/** What he has bought: goods, set meals of shops nearby, and cards. */
export function seedPurchases(me: Account, friend: Account) {
  const ask = callsOf(me)
  const tell = (title: string, text: string) => addNotice(me.UserId, 0, title, text)
  const home = () => ask('AddressBase/GetDeliveryAddressesList')[0].DeliveryId
  const order = (productSpecsId: string, more: object = {}): string =>
    ask('Orders/AddOrders', { deliveryId: home(), productSpecsId, number: 1, ...more }).OrderId
  /** The same for somebody who also spends his carbon points. */
  function orderWithCarbon(productSpecsId: string) {
    const [{ ShopId: shopId, ExchangeAmount: exchangeAmount }] = ask('CarbonIntegral/GetCarbonIntegralExchangeAmount', {
      productSpecsId,
      number: 1,
      coupon: [],
    })
    return order(productSpecsId, { carbonIntegralList: [{ shopId, isUseCarbonIntegral: true, exchangeAmount }] })
  }
  function pay(ordersId: string, payType = BALANCE) {
    const payment = ask('Pay/AddPayOutOrder', { ordersId, payType, userPayPwd: PAY_PASSWORD })
    if (payType !== BALANCE) settle(payment)
    return ordersId
  }
  const receive = (ordersId: string) => ask('Orders/ConfirmReceipt', { ordersId })
  function review(ordersId: string, score: number, productComment: string) {
    const { ShopId: shopId, lines } = findOrder(me, ordersId)
    const userProductReviews = lines.map(({ ProductId: productId }) => ({ productId, score, productComment }))
    ask('ProductReviews/AddProductReviews', { ordersId, shopId, userProductReviews })
  }
  const cancel = (ordersId: string, cancelReason: string) => ask('Orders/CancelOrder', { ordersId, cancelReason })
  /** Buys a set meal of a shop nearby. */
  const book = (productId: string) => findOrder(me, pay(ask('Orders/AddSetMealOrders', { productId }).OrderId, WECHAT))
  const topUp = (rechargeableCardID: string) =>
    settle(ask('PayRechargeableCard/CreateRechargeableCardPayOrder', { payType: WECHAT, rechargeableCardID }))

  daysAgo(60, () => {
    for (const [receiver, mobilePhone, areaCode, address] of [
      ['王小明', '13800000000', '440305', '科技园路18号朗景苑6栋1203室'],
      ['王小明', '13800000000', '440304', '福华三路88号时代大厦21层'],
      ['王建国', '13800000009', '620102', '庆阳路77号金城小区3单元502室'],
    ])
      ask('AddressBase/AddDeliveryAddress', {
        receiver,
        mobilePhone,
        areaCode,
        address,
        provinceCode: `${areaCode.slice(0, 2)}0000`,
        cityCode: `${areaCode.slice(0, 4)}00`,
      })
    topUp('r4')
  })
  daysAgo(45, () => {
    // the one of the hot-pot shop has expired by now
    for (const shopCouponsId of ['s7-10', 'n1-8.5']) ask('UserCoupons/AddUserCoupons', { shopCouponsId })
    const coupons: { CouponsId: string; ShopId: string }[] = ask('UserCoupons/GetUserCoupons').List
    const { CouponsId: couponsId } = coupons.find(({ ShopId }) => ShopId === 's7')!
    const tea = pay(order('p46-1', { coupon: [{ shopId: 's7', couponsId }] }))
    daysAgo(40, () => {
      receive(tea)
      review(tea, 5, '茶香很足，冷泡也好喝，已经推荐给同事了。')
    })
  })
  daysAgo(30, () => {
    const cookies = pay(orderWithCarbon('p52-1'))
    daysAgo(25, () => {
      receive(cookies)
      review(cookies, 4, '很酥脆，孩子抢着吃，就是分量再多点就好了。')
    })
  })
  daysAgo(20, () => {
    const yearCard = { payType: BALANCE, userPayPwd: PAY_PASSWORD, membershipCardID: 'm3' }
    ask('PayMembershipCard/CreateMembershipCardPayOrder', yearCard)
    tell('会员开通成功', '您的朔贝会员年卡已生效，下单即享会员价。')
  })
  daysAgo(15, () => {
    // each gives the other a card, and one more of his waits for somebody
    const card = { payType: WECHAT, membershipCardID: 'm2', GiveMemberCard: 2 }
    const give = (calls: typeof ask) => settle(calls('PayMembershipCard/CreateMembershipCardPayOrder', card))
    ask('MembershipCardRecord/ReceiveMemberCard', { payOrderID: give(ask), userPhone: friend.UserPhone })
    ask('MembershipCardRecord/ReceiveMemberCard', { payOrderID: give(callsOf(friend)), userPhone: me.UserPhone })
    give(ask)
  })
  daysAgo(12, () => {
    topUp('r3')
    const lamp = pay(orderWithCarbon('p44-1'))
    daysAgo(11.9, () => cancel(lamp, '颜色选错了'))
  })
  daysAgo(8, () => {
    const dinner = book('k1-1')
    daysAgo(7.6, () => writeOff(dinner))
  })
  daysAgo(7, () => {
    const shoes = pay(order('p19-2'), WECHAT)
    daysAgo(3, () => receive(shoes))
  })
  daysAgo(6, () => {
    const pillow = orderWithCarbon('p42-1')
    daysAgo(5.9, () => cancel(pillow, '暂时不需要了'))
  })
  daysAgo(2.3, () => pay(order('p6-1', { number: 2 })))
  daysAgo(1.2, () => {
    const socks = pay(order('p24-1', { number: 2 }))
    daysAgo(1, () => cancel(socks, '尺码拍错了'))
  })
  daysAgo(1, () => {
    tell('订单已发货', '您购买的静音无线鼠标已发货，请留意物流信息。')
    const flowers = pay(order('p61-2'))
    daysAgo(0.7, () => cancel(flowers, '想换成玫瑰'))
    daysAgo(0.6, () => {
      denyRefund(findOrder(me, flowers), '鲜花已按您的要求裁剪包装，无法退款')
      tell('退款申请未通过', '商家拒绝了您的退款申请，可在订单详情中查看原因。')
    })
  })
  daysAgo(0.5, () => {
    pay(order('p35-1'))
    const pan = pay(order('p33-1'))
    daysAgo(0.2, () => cancel(pan, '家里已经买了'))
  })
  daysAgo(0.2, () => book('k5-1'))
  daysAgo(0.003, () => {
    const unpaid = [order('p4-1'), order('p14-1', { number: 2 })].map(id => findOrder(me, id))
    pay(orderWithCarbon('p37-1'))
    // an order can be paid for half an hour; these always can
    const renew = () => {
      for (const order of unpaid) if (order.ProcessStatus === 10) order.created = now()
    }
    setInterval(renew, 10 * 60000).unref()
  })
}

/** What waits in his cart, and his coupons. */
export function seedCart(me: Account) {
  const ask = callsOf(me)
  const cart = { 'p3-3': 1, 'p7-1': 1, 'p10-1': 1, 'p11-2': 2 }
  for (const [productSpecsId, quantity] of Object.entries(cart))
    ask('CartProduct/AddCartProduct', { productSpecsId, quantity })
  for (const shopCouponsId of ['s1-10', 's2-10', 'Admin-5']) ask('UserCoupons/AddUserCoupons', { shopCouponsId })
  giveCoupon(me, { CouponsName: '家庭聚餐券', ShopId: 'n1', ShopType: 2, Amount: 60, Conditions: 500 })
}
