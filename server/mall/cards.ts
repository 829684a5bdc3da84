import { cents, yuan } from '../../src/shell/text/money.ts'
import { countCard, TaskKind } from '../account/partnerModel.ts'
import { type Account, accountByPhone, addAccount, userFacts } from '../core/accounts.ts'
import { type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import { createPayment } from '../core/payments.ts'
import { pointsOf } from '../core/points.ts'
import { balanceOf, extendMembership, move, type Movement, movementsOf } from '../core/wallet.ts'
import { couponsOf, giveCoupon } from './couponModel.ts'
import { savedByMembership } from './orderModel.ts'

const DAY = 86400000

/** Stored-value cards: what is paid and credited, and the general coupon that comes with it, in yuan. */
const offers = [
  [100, 5],
  [200, 12],
  [500, 40],
  [1000, 100],
  [2000, 240],
].map(([RechargeableCardMoney, GeneralCouponMoney], index) => ({
  RechargeableCardID: `r${index + 1}`,
  RechargeableCardMoney,
  GeneralCouponMoney,
}))
const LEAST = 100
const MOST = 50000
const TOP_UP = '充值卡充值'

/** Whether a user has ever bought a stored-value card. */
export const hasToppedUp = (account: Account) => movementsOf(account).some(movement => movement.title === TOP_UP)

const record = (movement: Movement) => ({
  PayOrderID: String(movement.id),
  OrderTypeName: movement.title,
  OrderTime: stamp(movement.time),
  PayMoney: (movement.amount > 0 ? '+' : '') + yuan(movement.amount).toFixed(2),
})

const rechargeableCards: Controller = {
  'RechargeableCard/GetRechargeableCard': () => offers,
  'RechargeableCard/GetRechargeableCardUserInfo': signedIn(({ user }) => ({
    UserPicture: user.UserPicture,
    UserName: user.UserName,
    AccountBalance: yuan(balanceOf(user)),
    UserCoupon: couponsOf(user).filter(coupon => coupon.CouponsState === 1).length,
    UserIntegral: pointsOf(user),
    RechargeableCardRule: [
      '1. 充值金额即时到账，可用于平台内全部商品与服务。',
      '2. 赠送的通用券自到账之日起30天内有效，每笔订单限用一张。',
      '3. 充值卡余额不可提现、不可转赠，订单退款原路退回余额。',
      `4. 自定义金额${LEAST}元起充，不参与赠券。`,
    ].join('\n'),
  })),
  'RechargeableCard/GetRechargeableCardAdvertList': () => [
    { ImagePath: '/img/ticket.svg', AdvertName: '充值赠通用券' },
    { ImagePath: '/img/shopping-bags.svg', AdvertName: '全场通用' },
    { ImagePath: '/img/shield.svg', AdvertName: '支付密码保护' },
  ],
  'RechargeableCard/GetBalancePayOrders': signedIn(call => {
    const month = call.text('month')
    return paged(
      movementsOf(call.user)
        .map(record)
        .filter(({ OrderTime }) => OrderTime.startsWith(month)),
      call,
    )
  }),
  'RechargeableCard/GetBalancePayOrdersDetailed': signedIn(call => {
    const movement = movementsOf(call.user).find(({ id }) => String(id) === call.text('payOrderID'))
    if (!movement) refuse('记录不存在')
    // only order codes consist of digits
    const isOrder = /^\d+$/.test(movement.code)
    return {
      ...record(movement),
      ProductName: movement.title,
      [isOrder ? 'OrderCode' : 'TradeNo']: movement.code,
    }
  }),
  'PayRechargeableCard/CreateRechargeableCardPayOrder': signedIn(call => {
    if (call.number('payType') === 4) refuse('充值卡不支持余额支付')
    const id = call.text('rechargeableCardID')
    const offer = offers.find(offer => offer.RechargeableCardID === id)
    if (id && !offer) refuse('该充值卡已下架')
    const amount = cents(offer?.RechargeableCardMoney ?? call.number('payMoney'))
    if (amount < cents(LEAST)) refuse(`最低充值金额${LEAST}元`)
    if (amount > cents(MOST)) refuse(`单次充值不能超过${MOST}元`)
    const GeneralCouponMoney = offer?.GeneralCouponMoney ?? 0
    return createPayment(call, {
      amount,
      title: TOP_UP,
      settle(id) {
        move(call.user, amount, TOP_UP, id)
        countCard(call, TaskKind.STORED_VALUE_CARD, String(yuan(amount)))
        if (GeneralCouponMoney) giveCoupon(call.user, { CouponsName: '充值赠送通用券', Amount: GeneralCouponMoney })
        return { GeneralCouponMoney }
      },
    })
  }),
}

const tiers = [
  { MembershipCardID: 'm1', CardContent: '月卡', CardMoney: 15, CardTypeRemarks: '每天0.5元', IfGive: 0, days: 30 },
  { MembershipCardID: 'm2', CardContent: '季卡', CardMoney: 39, CardTypeRemarks: '每月13元', IfGive: 1, days: 90 },
  { MembershipCardID: 'm3', CardContent: '年卡', CardMoney: 128, CardTypeRemarks: '每月10.7元', IfGive: 1, days: 365 },
]

/** A member card that was bought as a gift. Anybody who knows the id of its payment can claim it. */
interface GiftCard {
  PayOrderID: string
  tier: (typeof tiers)[number]
  buyer: Account
  receiver?: Account
  bought: number
  /** When it was last handed to a friend, who has some days to claim it. */
  given: number
}
const giftCards: GiftCard[] = []
const CLAIMABLE = 30 * DAY

const findCard = (id: string) => giftCards.find(card => card.PayOrderID === id) ?? refuse('会员卡不存在')
const daysLeft = (card: GiftCard) => Math.max(0, Math.ceil((card.given + CLAIMABLE - now()) / DAY))

function claim(card: GiftCard, receiver: Account) {
  if (card.receiver) refuse('该会员卡已被领取')
  card.receiver = receiver
  extendMembership(receiver, card.tier.days)
  return { CardTypeStr: card.tier.CardContent, UserMembershipEndTime: userFacts(receiver).MembershipEndTime }
}

const cardRow = ({ PayOrderID, tier, receiver, bought }: GiftCard) => ({
  PayOrderID,
  CardTypeStr: tier.CardContent,
  ReceiveUserName: receiver?.UserName ?? '',
  AddTime: stamp(bought),
  RecordStatus: receiver ? 1 : 0,
})

const memberCards: Controller = {
  'MembershipCard/GetMembershipCard': () => tiers,
  'MembershipCard/GetMembershipRights': () =>
    [
      ['shopping-bags', '会员价'],
      ['ticket', '专享优惠券'],
      ['delivery-truck', '运费优惠'],
      ['birthday-cake', '生日礼遇'],
      ['kick-scooter', '出行折扣'],
      ['headphone', '专属客服'],
    ].map(([name, AdvertName]) => ({ ImagePath: `/img/${name}.svg`, AdvertName })),
  'MembershipCard/GetUserMembershipInfo': signedIn(({ user }) => {
    const { UserPicture, UserName, IsUserMembership, MembershipEndTime } = userFacts(user)
    return {
      UserPicture,
      UserName,
      IsUserMembership,
      MembershipEndTime,
      MembershipSaveMoney: yuan(savedByMembership(user)),
    }
  }),
  'PayMembershipCard/CreateMembershipCardPayOrder': signedIn(call => {
    const { user } = call
    const id = call.text('membershipCardID')
    const tier = tiers.find(tier => tier.MembershipCardID === id) ?? refuse('该会员卡已下架')
    const isGift = call.number('GiveMemberCard') === 2
    if (isGift && !tier.IfGive) refuse('该会员卡不支持赠送')
    return createPayment(call, {
      amount: cents(tier.CardMoney),
      title: `朔贝会员${tier.CardContent}`,
      settle(PayOrderID) {
        countCard(call, TaskKind.MEMBER_CARD, tier.CardContent)
        if (!isGift) return extendMembership(user, tier.days)
        giftCards.unshift({ PayOrderID, tier, buyer: user, bought: now(), given: now() })
        return { orderID: PayOrderID }
      },
    })
  }),
  'MembershipCardRecord/MyGiveMemberCard': signedIn(call =>
    paged(giftCards.filter(card => card.buyer === call.user).map(cardRow), call),
  ),
  'MembershipCardRecord/MyReceivedMemberCard': signedIn(call =>
    paged(giftCards.filter(card => card.receiver === call.user).map(cardRow), call),
  ),
  'MembershipCardRecord/AppReceiveMemberCard': signedIn(call => {
    const card = findCard(call.text('payOrderID'))
    if (card.buyer !== call.user) refuse('会员卡不存在')
    return claim(card, call.user)
  }),

  // a friend claims it without a login
  'MembershipCardRecord/GetGiveMemberCardInfo'(call) {
    const card = findCard(call.text('payOrderID'))
    return {
      CardTypeStr: card.tier.CardContent,
      MemberCardCardDay: card.tier.days,
      GiveMemberCardRemainingTerm: daysLeft(card),
    }
  },
  'MembershipCardRecord/ReceiveMemberCard'(call) {
    const card = findCard(call.text('payOrderID'))
    const phone = call.text('userPhone')
    if (!/^1[3-9]\d{9}$/.test(phone)) refuse('请输入正确的手机号')
    if (!daysLeft(card)) refuse('该会员卡已超过领取期限')
    return claim(card, accountByPhone(phone) ?? addAccount(phone))
  },
  'MembershipCardRecord/UpdateGiveMemberCardTime'(call) {
    findCard(call.text('payOrderID')).given = now()
  },
}

export const cards: Controller = { ...rechargeableCards, ...memberCards }
