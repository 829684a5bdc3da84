import type { Rider } from '@/shell/rental/riderSession'
import { cents, priceText, yuan } from '@/shell/text/money'
import type { Meal } from './meals'

// Sums of a rider's money, in cents. A deposit that is held is no longer part of his wallet.

type Sum = number | string | null | undefined

/** The money that he can pay with. */
export const spendable = ({ wallet, voucher, member }: Partial<Rider>) => cents(wallet) + cents(voucher) + cents(member)

/** The two balances of the wallet page. Nothing can be withdrawn unless the server says that no deposit is held. */
export function walletFigures(rider: Partial<Rider>, paydeposit?: number) {
  const withdrawable = paydeposit === 0 ? cents(rider.wallet) : 0
  return { withdrawable, spendable: spendable(rider) - withdrawable }
}

/** Whether the rent so far is more than his money and the deposit. */
export const isShort = ({ deposit, discount, ...rider }: Partial<Rider>, payment: Sum) =>
  spendable(rider) + cents(deposit) + cents(discount) < cents(payment)

/**
 * Validates an amount to withdraw: the error message, or ''. `typed` is a number when the user has chosen all of it. The
 * server refuses what is too little; fractions only where the newer pages send them.
 */
export function amountFault(typed: string | number, most: number, isOlder: boolean) {
  if (!typed) return '请输入金额'
  if (!(Number(typed) > 0) || (isOlder && Number(typed) % 1)) return '请输入大于10的整数'
  return Number(typed) > most ? '您已超出可提现金额！' : ''
}

/** The part of the rent that the rider's money doesn't cover. */
export const arrears = (rider: Partial<Rider>, payment: Sum) => Math.max(0, cents(payment) - spendable(rider))

// Prices of the older pages' packages. They are paid at the end, by the hour, capped at the price of the next longer
// period. Packages of battery swaps have a fixed price.

const isSwaps = ({ times }: Meal) => times > 0

/** The balance that a rider needs to order a package, including its deposit. */
export const needed = (meal: Meal) => cents(meal.paydeposit) + cents(isSwaps(meal) ? meal.month : meal.hour)

const periods = [
  { name: 'hour', rule: '按小时计费', cap: '', unit: '小时', card: '小时卡', rent: '一小时' },
  { name: 'day', rule: '按天封顶计费', cap: '一天', unit: '天', card: '日卡', rent: '一天' },
  { name: 'week', rule: '按周封顶计费', cap: '7天', unit: '周', card: '周卡', rent: '一周' },
  { name: 'halfmonth', rule: '半月封顶计费', cap: '15天', unit: '半月', card: '半月卡', rent: '半月' },
  { name: 'month', rule: '月租封顶计费', cap: '30,31天', unit: '月', card: '月卡', rent: '一月' },
] as const
/** The periods that a package has a price for. */
const periodsOf = (meal: Meal) => periods.filter(({ name }) => meal[name])

/**
 * The rules by which a package is charged. On the shop's page they also say that the vehicle is locked after that time.
 */
export function rateCard(meal: Meal, isShopPage = false) {
  const { paydeposit, hour, hourOver, mold } = meal
  const byHour = mold
    ? `${paydeposit}预授权（退车秒还）,一小时封顶计费${hour}元，超时收费${hourOver}元每小时`
    : `${paydeposit}元预授权(还车秒退)${hour}元每小时,超时按${hourOver}元每小时收费`
  const end = isShopPage ? ',超时锁车' : ''
  return periodsOf(meal).map(({ name, rule, cap, unit }) => ({
    name: rule,
    describe: cap ? `${paydeposit}元预授权(还车秒退)${cap}封顶计费${meal[name]}元${end}` : byHour,
    price: `${meal[name]}元/${unit}`,
  }))
}

/** A riding card is a top-up that covers the deposit of a package and a period, or its battery swaps. */
interface RidingCard {
  name: string
  describe: string
  /** In yuan. */
  price: number
}
const kinds = ['骑行卡（青云驹）', '骑行卡（电池）', '骑行卡（车+电池）']

export function ridingCards(meal: Meal): RidingCard[] {
  const { paydeposit, mold, times } = meal
  if (isSwaps(meal)) {
    const describe = `${paydeposit}元预授权${meal.month}元可换电${times}次,`
    return [{ name: `骑行卡电池${times}次卡`, describe, price: yuan(needed(meal)) }]
  }
  return periodsOf(meal).map(({ name, card, rent }) => ({
    name: `${kinds[mold]}${card}`,
    describe: `${paydeposit}元预授权 + ${meal[name]}元${rent}租赁费用`,
    price: yuan(cents(paydeposit) + cents(meal[name])),
  }))
}

/** Describes in one sentence how an order is charged. */
export function chargedBy(meal: Meal) {
  if (isSwaps(meal)) return `按次计费，${priceText(meal.month)}元可换电${meal.times}次`
  const caps = { hour: '每小时', day: '每天', week: '每周', halfmonth: '每半月', month: '每月' }
  return `计费规则：该套餐${periodsOf(meal)
    .map(({ name }) => `${caps[name]}${meal[name]}元封顶`)
    .join('，')}`
}
