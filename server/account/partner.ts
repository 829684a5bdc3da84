/*
 * Sells and grants the recommender levels, shows the progress of their tasks and hands out the
 * gift bags that come with paid levels. A payment is checked when it is created and again when it
 * settles; then the user joins, a bag is stored and the inviter is credited. Collecting the bag
 * later turns it into a voucher or a shipped product. The rules for levels, districts and tasks
 * live in partnerModel.ts, while the bags and the page visitors are kept here. An admin group and
 * a seed function produce task records without real guests.
 */
import { cents } from '../../src/shell/text/money.ts'
import { formatPhone } from '../../src/shell/text/text.ts'
import { type Account, perUser, secret } from '../core/accounts.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Call, type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { stamp, turnClockBack } from '../core/clock.ts'
import { createPayment } from '../core/payments.ts'
import { findAddress } from '../mall/addresses.ts'
import { goods, takeStock } from '../mall/catalogue.ts'
import { addGift } from '../mall/giftModel.ts'
import { sendGift } from '../mall/gifts.ts'
import { bots } from '../social/people.ts'
import { JoiningPartnerAgreement } from './agreements.ts'
import {
  areaIn,
  BY_PAYING,
  BY_TASKS,
  checkArea,
  countGuest,
  countRecommender,
  countTask,
  freeLevel,
  join,
  levelOf,
  levels,
  membershipOf,
  progress,
  TaskKind,
  tasksDoneBy,
  TOP,
} from './partnerModel.ts'

/**
 * Drops the two characters of the colour, so 黄钻店员 becomes 店员.
 */
const shortName = (level: number) => levels[level].name.slice(2)
const taskId = (level: number) => `partner-${level}`
const findLevel = (call: Call) => {
  // Level 0 is a valid result, so only a negative index means that the id is unknown.
  const level = levels.findIndex((_, level) => taskId(level) === call.text('partnerTaskID'))
  return level < 0 ? refuse('推荐官等级不存在') : level
}

/** What comes with a paid level: a voucher for goods up to an amount in yuan, or goods that are sent. */
interface GiftBag {
  /**
   * Goes out as PayPartnerID and comes back as payPartnerID.
   */
  id: string
  /** The payment of the level. */
  orderID: string
  /**
   * The level that was bought. It stays the same when the owner rises further, and so do the
   * contents of the bag.
   */
  level: number
  isReceived: boolean
  /** The id of the voucher, once there is one. */
  RARId: string
}
const bags = perUser((): GiftBag[] => [])
/** The value of the vouchers in yuan, by level. The other paid level comes with a camera. */
const amounts: Record<number, number> = { 1: 300, 2: 1000, 4: 8000 }
/**
 * Looked up once on import, so the catalogue must contain a product with this name.
 */
const camera = goods.find(({ ProductName }) => ProductName.includes('高清复古相机'))!

/**
 * Searches only the caller's own bags, by either the bag id or the order id.
 */
const findBag = (call: SignedInCall) =>
  bags(call.user).find(({ id, orderID }) => id === call.text('payPartnerID') || orderID === call.text('orderID')) ??
  refuse('暂无可领取礼包')

const bagInfo = ({ level, isReceived, RARId }: GiftBag) => ({
  IsReceive: isReceived,
  GiftBagType: amounts[level] ? 1 : 0,
  GiftBackground: '/img/advert/gift-bag.svg',
  PartnerGiftPicture: camera.pictures[0],
  RecommenderLevel: level,
  GiftAmount: amounts[level] ?? 0,
  RARId,
})

/** The goods are sent as an order; the voucher is added to the user's gifts. */
function openBag({ user }: SignedInCall, { level }: GiftBag, deliveryId: string) {
  const Amount = amounts[level]
  // The voucher needs no delivery address. A bag of level 1 gives 店员礼包兑换券 worth 300.
  if (Amount) return addGift(user, { kind: 3, Name: `${shortName(level)}礼包兑换券`, Amount }, 90).GiftRecordId
  // The address is looked up before the stock is touched, so a lookup that throws leaves both
  // stock and gifts as they were.
  findAddress(user, deliveryId)
  const [spec] = camera.specs
  takeStock(camera, spec, 1)
  const { ProductName: Name } = camera
  // The product becomes a gift first because sendGift works on a gift. The empty string returned
  // below means that there is no voucher.
  sendGift(user, addGift(user, { kind: 2, Name, ProductSpecsId: spec.ProductSpecsId }), deliveryId)
  return ''
}

function buy(user: Account, level: number, area: string, orderID: string) {
  // Joining can be refused because of the district, so it comes before the bag is stored.
  join(user, level, area, BY_PAYING)
  bags(user).push({ id: secret(), orderID, level, isReceived: false, RARId: '' })
}

/**
 * Lines that do not apply are false and are removed before numbering, so the numbers have no gaps:
 * level 0 gets three rules, the top gets two.
 */
const rules = (level: number) =>
  [
    level === 0 && `四项任务全部完成后，可免费升级到${levels[1].name}，升级时选择开通区域。`,
    level > 0 && level < TOP - 1 && `四项任务全部完成后，自动升级到${levels[level + 1].name}。`,
    level === TOP - 1 && `充值加盟的推荐官完成四项任务后，可免费升级到${levels[TOP].name}；每个区县仅一名。`,
    level < TOP && '好友通过您的邀请码充值推荐官，计入分享人数；好友通过您的邀请码购卡，计入销售张数。',
    level === TOP && '邀请商家入驻，每月可领取商家交易奖。',
    '商家通过入驻审核后计入邀请数量。',
  ]
    .filter(Boolean)
    .map((rule, index) => `${index + 1}. ${rule}`)
    .join('\n')

/** Users who have opened the recommender page; the admin page lists them. */
const visitors = new Set<Account>()

/**
 * The number of merchants shown as the goal. Further ones are not displayed: 13 invited merchants
 * still read as 10 of 10.
 */
const QUOTA = 10
const icons = {
  TaskIcon: '/img/user-add-2-fill!ff5a4a.svg',
  RechargeableCardTaskIcon: '/img/bank-card-fill!f08c00.svg',
  MembershipCardTaskIcon: '/img/vip-2-fill!7a5af0.svg',
  ShopTaskIcon: '/img/store-2-fill!2d7bf0.svg',
}

export const partner: Controller = {
  'PartnerLevel/GetUserPartnerMNumber': signedIn(({ user }) => ({
    UserPicture: user.UserPicture,
    PartnerType: membershipOf(user).PartnerType,
  })),
  'PartnerLevel/GetPartnerGoodsList': signedIn(({ user }) => {
    // Opening this list is what puts a user on the admin page; the set ignores repeated visits.
    visitors.add(user)
    // In NoPartnerUpgradeState, level 0 has to be excluded first, since freeLevel also returns 0
    // when no upgrade is waiting.
    return levels.map(({ name, fee, colors: [LevelColorlight, LevelColorDark] }, level) => {
      // Bags are matched by the level bought, so a level reached by tasks has none.
      const bag = bags(user).find(bag => bag.level === level)
      return {
        PartnerTaskID: taskId(level),
        PartnerLevel: `V${level}`,
        PartnerLevelName: name,
        PartnerFranchiseFee: fee,
        BackGroundImage: `/img/advert/level-${level}.svg`,
        LevelColorlight,
        LevelColorDark,
        ...icons,
        IsItOpen: level === levelOf(user),
        NoPartnerUpgradeState: level && level === freeLevel(user) ? 1 : 0,
        PayPartnerID: bag?.id ?? null,
        IsReceivePartnerGift: !!bag?.isReceived,
      }
    })
  }),
  'PartnerLevel/GetPartnerTaskInfo': signedIn(call => {
    const level = findLevel(call)
    // The names depend on the key order of TaskKind, which is also the order of the targets in
    // each level.
    const [partners, storedValueCards, memberCards, shops] = Object.values(TaskKind).map(kind =>
      progress(call.user, level, kind),
    )
    return {
      SharePartnerNum: partners.target,
      CurrentSharePartnerNum: partners.done,
      SalesCard1: storedValueCards.target,
      CurrentSalesCard1: storedValueCards.done,
      SalesCard2: memberCards.target,
      CurrentSalesCard2: memberCards.done,
      InviteShopNum: shops.target,
      CurrentInviteShopNum: shops.done,
      PartnerTaskRule: rules(level),
    }
  }),
  'PartnerLevel/GetHighestPartnerInviteShopNum': signedIn(({ user }) => ({
    InviteShopNum: QUOTA,
    CurrentInviteShopNum: Math.min(QUOTA, tasksDoneBy(user, TaskKind.MERCHANT).length),
  })),
  // the agreement can be read without a login
  'PartnerLevel/GetUserMembershipInfo': ({ user }) => ({
    JoiningPartnerAgreement,
    ...(user && {
      UserPicture: user.UserPicture,
      UserName: user.UserName,
      UserPhone: formatPhone(user.UserPhone),
      IsPartner: membershipOf(user).PartnerType === BY_PAYING,
      PayPartnerAdvantage: [
        '加盟即得同等级礼包，礼包可兑换商城好物或直接配送到家',
        '好友通过您的邀请码购卡、消费，您按等级获得奖励',
        '完成成长任务，免费升级到更高等级',
      ].join('\n'),
    }),
  }),
  'PartnerTaskUpgrade/GetPUserInfo': signedIn(call => {
    // The number is not checked, but an unknown type matches no task and so produces no rows.
    const kind = call.number('type') as TaskKind
    // The text of a record has a different field name for each kind, and so has its time.
    const detail = { 1: 'PartnerLevelName', 2: 'PayMoney', 3: 'CardTypeStr', 4: 'ShopName' }[kind]
    const time = kind === TaskKind.MERCHANT ? 'AuditTime' : kind === TaskKind.RECOMMENDER ? 'AddTime' : 'CreationTime'
    return paged(
      tasksDoneBy(call.user, kind).map(({ who, what, time: at }) => ({
        UserPicture: who.UserPicture,
        UserName: who.UserName,
        UserPhone: formatPhone(who.UserPhone),
        [detail]: what,
        [time]: stamp(at),
      })),
      call,
    )
  }),

  'NoThresholdPartner/UserTaskUpgradeNoPartner': signedIn(call => {
    const { user } = call
    const level = freeLevel(user) || refuse('您暂未达到升级条件')
    // Someone who has paid keeps that type when he upgrades by tasks; it becomes BY_TASKS only if
    // there was none.
    join(user, level, areaIn(call), membershipOf(user).PartnerType || BY_TASKS)
  }),
  'PayPartner/PartnerAreaLimit': signedIn(call => checkArea(areaIn(call), findLevel(call))),
  'PayPartner/CreatePayOrder': signedIn(call => {
    const { user } = call
    // Level 0 is falsy, so it is refused here as a level that is not for sale.
    const level = findLevel(call) || refuse('该等级无需充值')
    // Runs twice because the user's level, his partner type or the district may change between
    // order and payment.
    const check = () => {
      if (membershipOf(user).PartnerType === BY_PAYING) refuse('您已是推荐官,可通过任务升级推荐官')
      // The same level may be bought, so a user who got there by tasks can pay for it and qualify
      // for the top.
      if (level < levelOf(user)) refuse('所选等级低于您当前的等级')
      checkArea(areaIn(call), level)
    }
    check()
    return createPayment(call, {
      amount: cents(levels[level].fee),
      title: `充值推荐官${levels[level].name}`,
      settle(OrderID) {
        check()
        // The order id goes into the bag, so that the gift actions can find it by orderID.
        buy(user, level, areaIn(call), OrderID)
        // Has to follow buy, because the inviter's record takes the name of the level that the
        // user has now.
        countRecommender(call)
        return { OrderID }
      },
    })
  }),
  'PayPartnerRecord/GetGiftInfo': signedIn(call => bagInfo(findBag(call))),
  'PayPartnerRecord/CollectGiftBag': signedIn(call => {
    const bag = findBag(call)
    if (bag.isReceived) refuse('您已领取该礼包')
    bag.RARId = openBag(call, bag, call.text('deliveryId'))
    // Set only after the bag has been opened: if the address or the stock is refused, the bag can
    // still be collected.
    bag.isReceived = true
    return bagInfo(bag)
  }),
}

/** What invited friends and merchants can do on the admin page, with the texts of the records, in turn. */
const outside: [act: string, kind: TaskKind, ...details: string[]][] = [
  ['好友加盟推荐官', TaskKind.RECOMMENDER, '黄钻店员', '黄钻店员', '绿钻店长'],
  ['好友购买充值卡', TaskKind.STORED_VALUE_CARD, '200', '100', '500', '200'],
  ['好友开通会员卡', TaskKind.MEMBER_CARD, '季卡', '年卡', '月卡'],
  ['商家入驻', TaskKind.MERCHANT, '街角便利店', '暖阳花店', '老陈修车铺', '晨光文具'],
]
/**
 * The count function decides about points: countGuest gives them to the account, countTask does
 * not.
 */
function happen(account: Account, [, kind, ...details]: (typeof outside)[number], count = countGuest) {
  // The number of records so far picks the next bot and text. With three texts, the fourth record
  // has turn 3 and starts again at the first.
  const turn = tasksDoneBy(account, kind).length
  count(account, kind, bots[turn % bots.length], details[turn % details.length])
}

// The list is built inside a function, so each call of it reads the current visitors and levels.
addAdminGroup('推荐官的成长任务', () =>
  [...visitors].map(account => ({
    id: String(account.UserId),
    text: `${account.UserName} ${levels[levelOf(account)].name}`,
    acts: Object.fromEntries(outside.map(task => [task[0], () => happen(account, task)])),
  })),
)

/** A recommender who has paid, has yet to collect his gift bag, and needs one more stored-value card for the top. */
export function seedPartner(account: Account) {
  turnClockBack(50)
  // There is no payment behind this bag, so a random value takes the place of the order id.
  buy(account, TOP - 1, '440305', secret())
  // Twelve rounds, from 48 days ago to 4, add at most one record of each kind; the largest target
  // is 10.
  for (let days = 48; days > 0; days -= 4) {
    turnClockBack(days)
    for (const task of outside) {
      const { target, done } = progress(account, TOP - 1, task[1])
      // Stored-value cards stop at 9 of 10, which keeps the upgrade to the top closed until one
      // more is counted.
      if (done < target - (task[1] === TaskKind.STORED_VALUE_CARD ? 1 : 0)) happen(account, task, countTask)
    }
  }
  // Without this, later records would still be dated four days back.
  turnClockBack(0)
}
