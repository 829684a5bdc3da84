import { type Account, perUser } from '../core/accounts.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { now, stamp, turnClockBack } from '../core/clock.ts'
import { findPayment, settlePayment } from '../core/payments.ts'
import {
  addPoints,
  collectPoints,
  type Credit,
  creditsOf,
  PointKind,
  pointsOf,
  promisePoints,
  waitingCredits,
} from '../core/points.ts'
import { type TaskName, tasks, timesDone } from '../core/tasks.ts'

const DAY = 86400000
const SIGNING_POINTS = 5

const kindNames: Record<PointKind, string> = {
  [PointKind.PURCHASE]: '购物返',
  [PointKind.BROWSING]: '浏览赚',
  [PointKind.RECOMMENDING]: '推荐奖',
  [PointKind.HELPING]: '助力奖',
  [PointKind.SOCIAL]: '互动奖',
  [PointKind.REVIEW]: '评价奖',
  [PointKind.SIGNING_IN]: '签到奖',
  [PointKind.SALES]: '业绩奖',
  [PointKind.GIFT]: '兑换礼品',
  [PointKind.TEN_DAYS]: '十天签到奖',
  [PointKind.TWENTY_DAYS]: '二十天签到奖',
  [PointKind.FULL_MONTH]: '满签奖',
}

/** The days of a month on which a user has signed in, and the bonuses that he has got for them. */
interface Month {
  length: number
  signed: Set<number>
  paid: Set<Bonus>
}
interface Bonus {
  level: number
  kind: PointKind
  points: number
  isReached: (month: Month) => boolean
}
const bonuses: Bonus[] = [
  { level: 1, kind: PointKind.TEN_DAYS, points: 5, isReached: ({ signed }) => signed.size >= 10 },
  { level: 2, kind: PointKind.TWENTY_DAYS, points: 10, isReached: ({ signed }) => signed.size >= 20 },
  { level: 3, kind: PointKind.FULL_MONTH, points: 15, isReached: ({ signed, length }) => signed.size === length },
]
const [tenDays, twentyDays] = bonuses

/** Users who have opened the sign-in page; the admin page lists them. */
const signers: Account[] = []
const signings = perUser(account => {
  signers.push(account)
  return {
    /** By month, as YYYY-MM. */
    months: new Map<string, Month>(),
    /** How many days the admin page has set his date ahead. */
    ahead: 0,
  }
})
const dateOf = (account: Account) => new Date(now() + signings(account).ahead * DAY)

/** A user's current month. Bonuses that he didn't claim in earlier months are added to the points to collect. */
function monthOf(account: Account): Month {
  const { months } = signings(account)
  const date = dateOf(account)
  const name = stamp(date).slice(0, 'YYYY-MM'.length)
  for (const [earlier, month] of months)
    for (const bonus of bonuses)
      if (earlier < name && !month.paid.has(bonus) && bonus.isReached(month)) {
        month.paid.add(bonus)
        promisePoints(account, bonus.points, bonus.kind)
      }
  if (!months.has(name)) {
    const length = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate()
    months.set(name, { length, signed: new Set(), paid: new Set() })
  }
  return months.get(name)!
}

function signToday(account: Account) {
  const { signed } = monthOf(account)
  const day = dateOf(account).getDate()
  if (signed.has(day)) return false
  signed.add(day)
  addPoints(account, SIGNING_POINTS, PointKind.SIGNING_IN)
  return true
}

function claimBonus(account: Account, level: number) {
  const month = monthOf(account)
  const bonus = bonuses.find(bonus => bonus.level === level) ?? refuse('没有这种奖励')
  if (month.paid.has(bonus)) refuse('您已领取过该奖励')
  if (!bonus.isReached(month)) refuse('签到天数不足，暂不能领取')
  month.paid.add(bonus)
  addPoints(account, bonus.points, bonus.kind)
}

/** 0 not reached yet, 1 to be claimed, 2 claimed. */
const stateOf = (month: Month, bonus: Bonus) => (month.paid.has(bonus) ? 2 : bonus.isReached(month) ? 1 : 0)

const rules = [
  `1. 每天可签到一次，每次签到得${SIGNING_POINTS} M力值，漏签不能补签。`,
  '2. 当月累计签到满10天、20天，可分别领取5、10 M力值。',
  '3. 当月每天都签到，可再领取15 M力值满签奖。',
  '4. 当月未领取的奖励，次月可在M力值任务中心领取。',
].join('\n')

function waitingOf(account: Account) {
  monthOf(account)
  const sums = new Map<PointKind, number>()
  for (const { kind, points } of waitingCredits(account)) sums.set(kind, (sums.get(kind) ?? 0) + points)
  return [...sums].map(([CharmType, CharmValue]) => ({ CharmType, CharmValue }))
}

const creditRow = ({ kind, points, received }: Credit) => ({
  CharmTypeStr: kindNames[kind],
  ReceiveTime: stamp(received),
  CharmValue: points,
})

export const points: Controller = {
  'CharmValue/SigninTask': signedIn(({ user }) => {
    const month = monthOf(user)
    return { SignInAward10: stateOf(month, tenDays), SignInAward20: stateOf(month, twentyDays) }
  }),
  'CharmValue/SelectSigninRecord': signedIn(({ user }) => {
    const { length, signed } = monthOf(user)
    const DayRecordList = Array.from({ length }, (_, at) => ({ Day: at + 1, IsSignin: signed.has(at + 1) }))
    return { DayRecordList, SigninNum: signed.size, rules }
  }),
  'CharmValue/AddSignin': signedIn(({ user }) => signToday(user)),
  'CharmValue/AddCharmValue': signedIn(call => claimBonus(call.user, call.number('level'))),

  'User/GetMyCharmValue': signedIn(({ user }) => ({ MyCharmValue: pointsOf(user) })),
  'CharmValueRecord/GetUserCharmValueRecord': signedIn(({ user }) => waitingOf(user)),
  'CharmValueRecord/UpdateCharmValueRecordReceiveState': signedIn(call =>
    collectPoints(call.user, call.number('charmType') || refuse('没有这种奖励')),
  ),
  'CharmValueRecord/UpdateCharmValueRecordReceiveStateAll': signedIn(({ user }) => collectPoints(user)),
  'CharmValueTask/GetCharmValueTask': signedIn(({ user }) =>
    Object.entries(tasks).map(([TaskName, { icon, text, button, most }]) => ({
      TaskIcon: `/img/${icon}.svg`,
      TaskName,
      TaskDescription: text,
      TaskQuantity: most,
      CompleteQuantity: timesDone(user, TaskName as TaskName),
      ButtonText: button,
    })),
  ),
  'CharmValueRecord/GetCharmValueRecord': signedIn(call =>
    paged(
      creditsOf(call.user)
        .map(creditRow)
        .filter(({ ReceiveTime }) => ReceiveTime.startsWith(call.text('month'))),
      call,
    ),
  ),
}

addAdminGroup('签到', () =>
  signers.map(account => {
    const date = dateOf(account)
    const { signed, length } = monthOf(account)
    const goTo = (days: number) => () => void (signings(account).ahead += days)
    return {
      id: String(account.UserId),
      text: `${account.UserName} ${account.UserPhone} · 今天是${stamp(date).slice(0, 10)} · 本月已签${signed.size}天`,
      acts: {
        签到今天以前的每一天() {
          for (let day = 1; day < date.getDate(); day++) signed.add(day)
        },
        到第二天: goTo(1),
        到月底: goTo(length - date.getDate()),
        回到今天: () => void (signings(account).ahead = 0),
      },
    }
  }),
)

/** Days of this month without a sign-in. */
const forgotten = [4, 11, 12]

type Ask = (path: string, data?: object) => any
/** Gifts that were exchanged or bought, by how many days ago. */
const exchanges: Record<number, (ask: Ask) => void> = {
  40(ask) {
    ask('CharmValue/AddGiftCoupons', { couponsId: 'gift-5', price: 300 })
    ask('CharmValue/ExtractGiftCoupons', ask('CharmValue/SelectGift').List[0])
  },
  17: ask => ask('CharmValue/AddGiftProduct', { productSpecsId: 'p52-1' }),
  6: ask =>
    settlePayment(findPayment(ask('Orders/AddGiftCouponsOrders', { associated: 'gift-10', payType: 1 }).PayOrderID)!),
}

/** Three months of sign-ins on most days, which end with a balance, and points of each kind to collect. */
export function seedPoints(account: Account, ask: Ask, balance: number) {
  const today = new Date()
  const [year, month] = [today.getFullYear(), today.getMonth()]
  const lastMonth = new Date(year, month - 1, 1)
  const daysSince = (time: Date) => (today.getTime() - time.getTime()) / DAY
  for (let day = 1; ; day++) {
    const time = new Date(year, month - 3, day, 7 + (day % 4), (day * 17) % 60, (day * 7) % 60)
    if (time.toDateString() === today.toDateString()) break
    turnClockBack(daysSince(time))
    if (time.getMonth() !== month || !forgotten.includes(time.getDate())) signToday(account)
    // last month's bonuses stay unclaimed
    if (time < lastMonth)
      for (const bonus of bonuses) if (stateOf(monthOf(account), bonus) === 1) claimBonus(account, bonus.level)
    exchanges[Math.floor(daysSince(time))]?.(ask)
  }
  addPoints(account, balance - pointsOf(account), PointKind.PURCHASE)
  turnClockBack(0)
  const waiting = waitingOf(account).map(({ CharmType }) => CharmType)
  for (const kind of Object.values(PointKind)) if (!waiting.includes(kind)) promisePoints(account, 5 * kind, kind)
}
