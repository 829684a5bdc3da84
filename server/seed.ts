import { encodedTwice } from '../src/shell/text/text.ts'
import { fillEarnings } from './account/earnings.ts'
import { seedInvitations } from './account/invitations.ts'
import { seedPartner } from './account/partner.ts'
import { seedPoints } from './account/points.ts'
import { profileOf } from './account/profile.ts'
import { type Account, accounts, addAccount, keepSignedIn } from './core/accounts.ts'
import { Call } from './core/call.ts'
import { now, stamp, turnClockBack } from './core/clock.ts'
import { findPayment, settlePayment } from './core/payments.ts'
import { findRide, hurry } from './local/rides.ts'
import { giveCoupon } from './mall/couponModel.ts'
import { mark } from './mall/marks.ts'
import { denyRefund, findOrder, writeOff } from './mall/orderModel.ts'
import { seedApplicant } from './merchant/applicantSeed.ts'
import { seedOwner } from './merchant/ownerSeed.ts'
import { actions, tripActions } from './services.ts'
import { read, write } from './shell/chat.ts'
import { addNotice, notices } from './shell/notices.ts'
import { likedCourses } from './social/courseModel.ts'
import { seedFollows } from './social/follows.ts'
import { bots, meet } from './social/people.ts'
import { seedPosts } from './social/postSeed.ts'
import { seedVideos } from './social/videoSeed.ts'
import { giftActs, gifts } from './trip/cards.ts'
import { findPile, pileActs } from './trip/charging.ts'
import { rentalOrders, shopActs } from './trip/orders.ts'
import { newToken, riderOf } from './trip/riders.ts'
import { withdrawalActs, withdrawals } from './trip/withdrawals.ts'

/** 123456, as it leaves the app. */
const PAY_PASSWORD = 'DB974E13DE7955AC0BBE0044FB06D0CB6333A216'
const WECHAT = 1
const BALANCE = 4

type Stop = [name: string, longitude: number, latitude: number]
const flat: Stop = ['朗景苑', 113.9441, 22.5405]
const office: Stop = ['时代大厦', 114.0579, 22.5364]
const airport: Stop = ['深圳机场', 113.8144, 22.6243]

/** Calls the services as the app does for somebody. */
const callsOf =
  (account: Account) =>
  (path: string, data: object = {}) =>
    actions.get(path.toLowerCase())!(new Call(data, data, '', account)) as any

/** The same for the rental side. */
function rentalCallsOf(account: Account) {
  const rider = riderOf(account)
  const token = newToken(rider)
  const { id: uid } = rider
  return (path: string, data: object = {}) => {
    const fields = { uid, id: uid, ...data }
    return tripActions.get(path.toLowerCase())!(new Call(fields, fields), token) as any
  }
}

/** Pays what a call has to be paid for on the sheet of WeChat. */
const settle = ({ PayOrderID }: { PayOrderID: string }) => {
  settlePayment(findPayment(PayOrderID)!)
  return PayOrderID
}

/**
 * Creates the sample accounts, one of which has used the app for two months, so that every page has something to show. All
 * data comes from calls to the services in the order of time; `turnClockBack` sets the clock for them.
 */
export function seedAccounts() {
  const me = addAccount('13800000000', {
    UserName: '小明',
    UserBirthday: '1996-05-20',
    hasProfile: true,
    UserPicture: 'Upload/Image/System/20210527/210527094902860708boy.png',
  })
  const friend = addAccount('13800000003', { UserName: '林小月', UserSex: 1, hasProfile: true })
  const ask = callsOf(me)
  fillEarnings(me)
  Object.assign(profileOf(me), {
    PersonalProfile: '骑车上班，周末逛吃，买过的好东西都会晒出来。',
    UserOccupation: '1,13,94',
  })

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
  const pay = (ordersId: string, payType = BALANCE) => {
    const payment = ask('Pay/AddPayOutOrder', { ordersId, payType, userPayPwd: PAY_PASSWORD })
    if (payType !== BALANCE) settle(payment)
    return ordersId
  }
  /** Orders a bill or a top-up and pays it. Most are paid on the sheet of WeChat. */
  function payBill(businessType: number, path: string, data: object, payType = WECHAT) {
    const { OrderId: orderId } = ask(path, data)
    const payment = ask('pay/InitiatePayment', { orderId, businessType, payType, userPayPwd: PAY_PASSWORD })
    if (payType !== BALANCE) settle(payment)
  }
  const payHome = (waterCoalType: 1 | 2 | 3, account: string, amount: number, payType?: number) => {
    const bill = { city: '深圳', waterCoalType, companyItemId: `深圳-${waterCoalType}-1`, account, amount }
    payBill({ 1: 5, 2: 3, 3: 4 }[waterCoalType], 'WaterCoal/Recharge', bill, payType)
  }
  const payPhone = (mobile: string, itemId: string) => payBill(1, 'MobileRecharge/Recharge', { mobile, itemId })
  const payFuel = (itemId: string) =>
    payBill(2, 'Gascard/Recharge', {
      itemId,
      gasCardType: 1,
      gasCardNo: '1000114403000162518',
      gasCardName: '王小明',
      gasCardTel: '13800000000',
    })
  /** Called a car, which came and brought him there, or which he didn't want any more. */
  function ride(
    [StartName, fromLongitude, fromLatitude]: Stop,
    [EndName, toLongitude, toLatitude]: Stop,
    TravelPlatform = 1,
  ) {
    ask('Travel/OrderCar', {
      fromLongitude,
      fromLatitude,
      toLongitude,
      toLatitude,
      StartName,
      EndName,
      OrderType: 1,
      PassengerPhone: me.UserPhone,
      CarTypeData: [{ CarType: 1, TravelPlatform }],
    })
    return ask('Travel/OrderList').List[0].OrderId as string
  }
  function rideAndPay(...way: Parameters<typeof ride>) {
    const orderId = ride(...way)
    for (let step = 0; step < 4; step++) hurry(findRide(me, orderId))
    payBill(9, 'Travel/GetPayOrder', { orderId })
  }
  /** What it takes to book a seat on a flight that leaves in so many days. */
  function seatTo(ToCode: string, days: number, ...names: string[]) {
    const QueryDate = stamp(now() + days * 86400000).slice(0, 10)
    const way = { FromCode: 'SZX', ToCode, QueryDate, DepartureDate: QueryDate, SeatCode: 'Y' }
    const { FlightNo } = ask('Aircraft/GetAircraftLinesList', way).AircraftLinesList[2]
    const [{ TotalAmount }] = ask('Aircraft/GetFlightInfo', { ...way, FlightNo }).SeatList
    const PassagersList = names.map((PassengerName, index) => ({
      PassengerName,
      CertificatesNumber: encodedTwice(`44030119960520123${index}`),
    }))
    return { ...way, FlightNo, PassagersList, ContactTel: '13800000000', PaymentMoney: TotalAmount * names.length }
  }
  const fly = (...seat: Parameters<typeof seatTo>) => payBill(7, 'Aircraft/CreateOrder', seatTo(...seat))
  const receive = (ordersId: string) => ask('Orders/ConfirmReceipt', { ordersId })
  const review = (ordersId: string, score: number, productComment: string) => {
    const { ShopId: shopId, lines } = findOrder(me, ordersId)
    const userProductReviews = lines.map(({ ProductId: productId }) => ({ productId, score, productComment }))
    ask('ProductReviews/AddProductReviews', { ordersId, shopId, userProductReviews })
  }
  const cancel = (ordersId: string, cancelReason: string) => ask('Orders/CancelOrder', { ordersId, cancelReason })
  const tell = (...notice: [type: 0 | 1 | 2 | 3, title: string, text: string]) => addNotice(me.UserId, ...notice)
  /** On most days he collects his points, looks around in the mall, and shares what he likes. */
  function nextDay(days: number) {
    turnClockBack(days)
    ask('CharmValueRecord/UpdateCharmValueRecordReceiveStateAll')
    ask('CharmValueRecord/ShoppingMall')
    ask('CharmValueRecord/ShareProductReturnCharmValue')
  }

  /** Buys a set meal of a shop nearby. */
  const book = (productId: string) => findOrder(me, pay(ask('Orders/AddSetMealOrders', { productId }).OrderId, WECHAT))

  const rental = rentalCallsOf(me)
  const topUpRide = (payment: number, calls = rental, path = '/Recharge') =>
    settlePayment(findPayment(calls(path, { payment }).prepayid)!)
  /** Somebody gives somebody battery swaps, and either it is claimed or something else comes of it. */
  function giveSwaps(from: Account, to: Account, frequency: number, act?: keyof ReturnType<typeof giftActs>) {
    const phones = { reprintPhone: from.UserPhone, receivePhone: to.UserPhone }
    rentalCallsOf(from)('/OrderFrequencyIncreaseController/add', { frequency, ...phones })
    if (act) giftActs(gifts[0])[act]()
  }
  /** Asks for money of the rental side, which its people then pay out or refuse. */
  function withdrawRide(money: number) {
    rental('/UserTransfer', { money })
    return withdrawalActs(withdrawals[0])
  }
  /** Rents something at his shop, which hands it out at once. */
  function rent(type: number, order: { dtype: 1 | 2; btype: number; serviceTime: number; price: string }, more = {}) {
    const [meal] = rental('/meal/selectMealByShopId', { shopId: '1001', type })
    const fields = { ...order, mshop: '1001', meal: meal.id, paymeal: meal[order.price], ...more }
    rental('/MealOrderController/CreatMealOrder', fields)
    shopActs(rentalOrders[0]).绑定设备()
    return rentalOrders[0]
  }

  /** The same on the older pages, where he pays at the end. */
  function rentAndPayLater(dtype: 1 | 2, calls = rental) {
    const [meal] = calls('/meal/selectMealByShopId', { shopId: '1001', type: dtype })
    calls('/CreatMealOrder', { meal: meal.id, mshop: '1001', dtype })
    shopActs(rentalOrders[0]).绑定设备()
    return rentalOrders[0]
  }

  /** Charges his battery at a pile. */
  function charge(pileNo: string, days: number, minutes: number) {
    turnClockBack(days)
    pileActs(findPile(pileNo)).连接电池()
    rental('/OrderChargeController/startCharging', { pileNo })
    turnClockBack(days - minutes / 1440)
    rental('/OrderChargeController/endCharging', { pileNo })
  }

  /** Friends, recommenders and a stranger, and what they and a shop have written. */
  function makeFriends() {
    const [xiao, chen, nian, hai, jing, kevin, ...others] = bots
    for (const [other, between] of [
      ...[xiao, chen, nian, ...others].map(other => [other, 2] as const),
      ...([
        [hai, 3],
        [jing, 1],
        [kevin, 4],
      ] as const),
    ]) {
      meet(me, other, between)
      meet(other, me, between === 3 ? 1 : between === 1 ? 3 : between)
    }
    const talk = (days: number, other: string, ...lines: string[]) => {
      turnClockBack(days)
      // who speaks stands before each line
      for (const line of lines) {
        const [from, to] = line[0] === '>' ? [me.UserSig, other] : [other, me.UserSig]
        write(from, to, line.slice(1))
      }
    }
    talk(4.1, chen.UserSig, '>陈师傅，后轮有点异响，明天能看看吗？', '<可以，十点以后来店里。', '>好的，谢谢！')
    talk(
      1.3,
      nian.UserSig,
      '<看我家猫的新窝',
      `<<img src='/img/cat-face+house.svg' style='max-width:230px' draggable='true'>`,
    )
    talk(0.4, 'shop1', '>你好，鼠标今天能发货吗？', '<亲，今天 18:00 前拍下当天发出哦')
    for (const { UserSig } of [chen, nian]) read(me.UserSig, UserSig)
    talk(0.1, xiao.UserSig, '>周六天气不错', '<周六去大梅沙骑行，你来吗？')
    talk(0.02, kevin.UserSig, '<你好，看到你的评价，那款绿茶冷泡要泡多久？')
    turnClockBack(0)
    callsOf(friend)('IM/AddFriend', { friendId: me.UserId, instructions: '我是林小月', note: '小明' })
  }

  turnClockBack(60)
  ask('PayPwd/SetupPayPwd', { payPwd: PAY_PASSWORD, confirmPayPwd: PAY_PASSWORD })
  ask('User/ReceiveNewUserGift')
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
  ask('BindWechatOrAlipay/BindWechatAccount', { code: 'wechat:小明爱生活' })
  ask('BindWechatOrAlipay/BindAlipayAccount', { authCode: 'alipay:13800000000' })
  settle(ask('PayRechargeableCard/CreateRechargeableCardPayOrder', { payType: WECHAT, rechargeableCardID: 'r4' }))

  nextDay(50)
  topUpRide(219.9)
  const firstBike = rentAndPayLater(1)
  turnClockBack(49.1)
  shopActs(firstBike).归还设备()
  withdrawRide(200).打款()

  nextDay(45)
  // the one of the hot-pot shop has expired by now
  for (const shopCouponsId of ['s7-10', 'n1-8.5']) ask('UserCoupons/AddUserCoupons', { shopCouponsId })
  const coupons: { CouponsId: string; ShopId: string }[] = ask('UserCoupons/GetUserCoupons').List
  const { CouponsId: couponsId } = coupons.find(({ ShopId }) => ShopId === 's7')!
  const tea = pay(order('p46-1', { coupon: [{ shopId: 's7', couponsId }] }))
  // nobody paid it
  ask('Aircraft/CreateOrder', seatTo('SYX', 20, '王小明'))
  nextDay(40)
  payHome(3, '0755618203', 100)
  payPhone('13800000000', 'phone-50')
  payFuel('fuel1-500')
  receive(tea)
  review(tea, 5, '茶香很足，冷泡也好喝，已经推荐给同事了。')

  nextDay(39)
  topUpRide(300)
  const bike = rent(7, { dtype: 1, btype: 3, serviceTime: 24, price: 'day' })
  nextDay(38)
  shopActs(bike).归还设备()
  for (const [backCardId, bankCardNumber, accountName] of [
    ['b4', '6227003324110098765', '王建国'],
    ['b6', '6225880123456781234', '王小明'],
  ])
    ask('UserBankCard/SaveUserBankCark', {
      backCardId,
      bankCardNumber,
      accountName,
      bankCardTypeId: 0,
      mobile: '13800000000',
      branchName: '科技园支行',
    })
  ask('WithdrawalByUsers/BindIDCard', { contractor: '王小明', idCardNO: encodedTwice('440301199605201234') })
  const [ownCard, fathersCard]: { Id: string }[] = ask('UserBankCard/GetUserBankCarkPageList').List
  const withdraw = (withdrawAmount: number, card = ownCard) =>
    ask('WithdrawalByUsers/ApplyWithdraw', { withdrawAmount, userBankCarkId: card.Id, payPwd: PAY_PASSWORD })

  nextDay(30)
  const cookies = pay(orderWithCarbon('p52-1'))
  nextDay(25)
  receive(cookies)
  review(cookies, 4, '很酥脆，孩子抢着吃，就是分量再多点就好了。')

  nextDay(22)
  rideAndPay(flat, airport)
  payHome(2, '7550281467', 60)
  payPhone('13800000010', 'phone-30')
  withdraw(100)
  withdrawRide(30).打款()
  nextDay(20)
  withdrawRide(50).驳回()
  const yearCard = { payType: BALANCE, userPayPwd: PAY_PASSWORD, membershipCardID: 'm3' }
  ask('PayMembershipCard/CreateMembershipCardPayOrder', yearCard)
  tell(0, '会员开通成功', '您的朔贝会员年卡已生效，下单即享会员价。')
  fly('SHA', 3, '王小明')
  nextDay(15)
  rideAndPay(airport, flat, 2)
  // each gives the other a card, and one more of his waits for somebody
  const give = (calls: typeof ask) =>
    settle(
      calls('PayMembershipCard/CreateMembershipCardPayOrder', {
        payType: WECHAT,
        membershipCardID: 'm2',
        GiveMemberCard: 2,
      }),
    )
  ask('MembershipCardRecord/ReceiveMemberCard', { payOrderID: give(ask), userPhone: friend.UserPhone })
  ask('MembershipCardRecord/ReceiveMemberCard', { payOrderID: give(callsOf(friend)), userPhone: me.UserPhone })
  give(ask)
  seedInvitations(me)

  nextDay(12)
  settle(ask('PayRechargeableCard/CreateRechargeableCardPayOrder', { payType: WECHAT, rechargeableCardID: 'r3' }))
  ask('Complaint/AddComplaint', {
    ComplaintType: 2,
    ComplaintProblem: '产品建议',
    ComplaintContent: '希望订单列表可以按店铺筛选，找以前买过的东西会更快。',
  })
  const lamp = pay(orderWithCarbon('p44-1'))
  turnClockBack(11.9)
  cancel(lamp, '颜色选错了')
  nextDay(9)
  topUpRide(200)
  const [fewSwaps, swaps] = rental('/meal/selectMealByShopId', { shopId: '1001', type: 6 })
  const month = { dtype: 2, btype: 0, serviceTime: 720, price: 'month' } as const
  const { id: orderId } = rent(2, month, { batteryMeal: swaps.id })
  const plate = { userId: riderOf(me).id, number: '粤B82716', url: 'Upload/Image/Plate/1' }
  const { id: Device } = rental('/MemberVirtual/addMemberVirtual', plate)
  rental('/MealOrderController/orderBindDevice', { orderId, Device })
  nextDay(8)
  payHome(1, '44030517', 50)
  payHome(3, '0755618203', 200, BALANCE)
  const dinner = book('k1-1')
  turnClockBack(7.6)
  writeOff(dinner)
  nextDay(7)
  topUpRide(50)
  rental('/BuyEnergyController/buyEnergy', { pay: 50 })
  const friendsRental = rentalCallsOf(friend)
  friendsRental('/MemberGroup/update', { userId: riderOf(friend).id, virtualId: 'T1001' })
  topUpRide(30, friendsRental)
  friendsRental('/BuyElectricity/purchasePackage', { meal: fewSwaps.id })
  giveSwaps(me, bots[1], 2, '过期')
  giveSwaps(me, friend, 5, '领取')
  const shoes = pay(order('p19-2'), WECHAT)
  charge('CD0755031', 6.7, 0.2)
  nextDay(6)
  topUpRide(200, friendsRental)
  rentAndPayLater(2, friendsRental)
  rideAndPay(office, flat)
  withdraw(50, fathersCard)
  const pillow = orderWithCarbon('p42-1')
  turnClockBack(5.9)
  cancel(pillow, '暂时不需要了')
  charge('CD0755018', 4.4, 2.6)
  nextDay(3)
  topUpRide(500, rental, '/MemberPay')
  giveSwaps(friend, me, 3, '领取')
  receive(shoes)
  for (const notice of notices) notice.isRead = true
  fly('PEK', 16, '王小明')
  fly('CTU', 9, '王小明', '王建国')
  turnClockBack(2.3)
  ask('Travel/CancelCallingOrder', { orderId: ride(flat, office, 2) })
  rideAndPay(flat, office)
  pay(order('p6-1', { number: 2 }))
  turnClockBack(1.2)
  withdraw(30)
  ask('Aircraft/AircraftRefundTicket', ask('Aircraft/OrderList', { OrderDataType: 2 }).List[1])
  const socks = pay(order('p24-1', { number: 2 }))
  charge('CD0755018', 1.1, 4)
  turnClockBack(1)
  tell(0, '订单已发货', '您购买的静音无线鼠标已发货，请留意物流信息。')
  cancel(socks, '尺码拍错了')
  const flowers = pay(order('p61-2'))
  turnClockBack(0.7)
  cancel(flowers, '想换成玫瑰')
  turnClockBack(0.6)
  denyRefund(findOrder(me, flowers), '鲜花已按您的要求裁剪包装，无法退款')
  tell(0, '退款申请未通过', '商家拒绝了您的退款申请，可在订单详情中查看原因。')
  turnClockBack(0.5)
  tell(2, '平台公告', '春节期间部分店铺发货时间有调整，请以商品页为准。')
  pay(order('p35-1'))
  const pan = pay(order('p33-1'))
  turnClockBack(0.2)
  giveSwaps(friend, me, 2)
  giveSwaps(me, bots[0], 1)
  cancel(pan, '家里已经买了')
  book('k5-1')
  turnClockBack(0.1)
  withdraw(20)

  turnClockBack(0.003)
  topUpRide(50)
  payHome(2, '7550281467', 100)
  payFuel('fuel1-200')
  payPhone('13800000000', 'phone-100')
  tell(1, '收益到账', '好友林*月下单，您获得12.80元返利。')
  const unpaid = [order('p4-1'), order('p14-1', { number: 2 })].map(id => findOrder(me, id))
  pay(orderWithCarbon('p37-1'))
  turnClockBack(0)
  // an order can be paid for half an hour; these always can
  const renew = () => {
    for (const order of unpaid) if (order.ProcessStatus === 10) order.created = now()
  }
  setInterval(renew, 10 * 60000).unref()

  makeFriends()
  seedPosts()
  seedVideos()
  seedFollows(me)
  seedPartner(me)
  ask('Aircraft/CreateOrder', seatTo('HGH', 5, '王小明'))

  const cart = { 'p3-3': 1, 'p7-1': 1, 'p10-1': 1, 'p11-2': 2 }
  for (const [productSpecsId, quantity] of Object.entries(cart))
    ask('CartProduct/AddCartProduct', { productSpecsId, quantity })
  for (const productId of ['p5', 'p17', 'p40', 'p63', 'p1']) ask('Product/AddProductCollection', { productId })
  for (const shopId of ['n4', 'n1', 'n7']) ask('ApplyShop/AddShopCollection', { shopId })
  for (const id of ['c3', 'c1']) mark(likedCourses(me), id)
  for (const productId of ['p58', 'p33', 'p22', 'p9', 'p48', 'p7', 'p40', 'p17', 'p1'])
    ask('Product/QueryProductInfo', { productId })
  for (const shopCouponsId of ['s1-10', 's2-10', 'Admin-5']) ask('UserCoupons/AddUserCoupons', { shopCouponsId })
  giveCoupon(me, { CouponsName: '家庭聚餐券', ShopId: 'n1', ShopType: 2, Amount: 60, Conditions: 500 })
  seedApplicant()
  seedOwner(callsOf)
  seedPoints(me, ask, 1280)
  accounts.forEach(keepSignedIn)
}
