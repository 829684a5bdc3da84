import { cents, yuan } from '@/shell/text/money'
import { BATTERIES, BIKES, type Meal, SWAPS } from '../meals'
import type { PackageKind } from './packages'

/** The default amounts, in yuan. */
export const usualAmounts = [999, 500, 300, 100, 50, 10]

export const renewals: PackageKind[] = [
  { text: '青云驹续费', type: BIKES },
  { text: '电池续费', type: BATTERIES, mold: 1 },
  { text: '车+电池续费', type: BATTERIES, mold: 2 },
  { text: '电池(按次换电)续费', type: SWAPS, mold: 1 },
  { text: '车+电池（按次换电）续费', type: SWAPS, mold: 2 },
]

/**
 * The amounts for a kind of package; the first of `meals` is the chosen one. Without packages the earlier amounts stay.
 * Packages of swaps only replace as many of them as there are packages.
 */
export function amountsFor({ type }: PackageKind, meals: Meal[], earlier: number[]) {
  if (type === SWAPS)
    return earlier.map((amount, at) =>
      meals[at] ? yuan(cents(meals[at].month) + cents(meals[at].paydeposit)) : amount,
    )
  if (!meals.length) return earlier
  const [{ month, halfmonth, week, day, hour }] = meals
  return type === BIKES ? [500, month, halfmonth, week, day, hour, 100, 10] : [month, halfmonth, week, day]
}
