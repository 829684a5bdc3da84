import { cents, priceText, yuan } from '@/shell/text/money'
import type { Rider } from '@/shell/store/riderSession'
import type { Meal } from './meals'

// What a rider's money comes to, in cents. A deposit that is held back has left his wallet already.

type Sum = number | string | null | undefined

/** What he can pay with. */
export const spendable = ({ wallet, voucher, member }: Partial<Rider>) => cents(wallet) + cents(voucher) + cents(member)

/** What his wallet shows. As long as a deposit is held nothing is paid out, and all of it is for spending. */
export function walletFigures(rider: Partial<Rider>, paydeposit: Sum) {
  const withdrawable = cents(paydeposit) ? 0 : cents(rider.wallet)
  return { withdrawable, spendable: spendable(rider) - withdrawable }
}

/** Whether what he has rented costs more by now than he has, with the deposit. */
export const isShort = ({ deposit, discount, ...rider }: Partial<Rider>, payment: Sum) =>
  spendable(rider) + cents(deposit) + cents(discount) < cents(payment)

/**
 * Why an amount can't be withdrawn. `typed` is a text, or the number that "all of it" has come to. The server has the
 * last word: it pays out whole yuan above 10.
 */
export function amountFault(typed: string | number, most: number) {
  if (!typed) return '请输入金额'
  if (!/^\d+$/.test(String(typed)) || !Number(typed)) return '请输入大于10的整数'
  return Number(typed) > most ? '您已超出可提现金额！' : ''
}

/** What is still to be paid for a rent that a rider's money doesn't cover. */
export const arrears = (rider: Partial<Rider>, payment: Sum) => Math.max(0, cents(payment) - spendable(rider))

// What the packages of the older pages cost: rented first and paid at the end, hour by hour, but never more than the next
// longer time. Those of battery swaps have one price.

const isSwaps = ({ times }: Meal) => times > 0

/** What a rider has to have for a package, with its deposit. */
export const needed = (meal: Meal) => cents(meal.paydeposit) + cents(isSwaps(meal) ? meal.month : meal.hour)

const periods = [
  { name: 'hour', rule: '按小时计费', cap: '', unit: '小时', card: '小时卡', rent: '一小时' },
  { name: 'day', rule: '按天封顶计费', cap: '一天', unit: '天', card: '日卡', rent: '一天' },
  { name: 'week', rule: '按周封顶计费', cap: '7天', unit: '周', card: '周卡', rent: '一周' },
  { name: 'halfmonth', rule: '半月封顶计费', cap: '15天', unit: '半月', card: '半月卡', rent: '半月' },
  { name: 'month', rule: '月租封顶计费', cap: '30,31天', unit: '月', card: '月卡', rent: '一月' },
] as const
/** A package leaves out the times that it has no price for. */
const periodsOf = (meal: Meal) => periods.filter(({ name }) => meal[name])

/** The rules by which a package is charged. The shop's own page also tells what happens beyond the time. */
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

/** A riding card: a top-up that is enough for a package and some time, or for its battery swaps. */
export interface RidingCard {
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

/** How an order of a package is charged, in one sentence. */
export function chargedBy(meal: Meal) {
  if (isSwaps(meal)) return `按次计费，${priceText(meal.month)}元可换电${meal.times}次`
  const caps = { hour: '每小时', day: '每天', week: '每周', halfmonth: '每半月', month: '每月' }
  return `计费规则：该套餐${periodsOf(meal)
    .map(({ name }) => `${caps[name]}${meal[name]}元封顶`)
    .join('，')}`
}
