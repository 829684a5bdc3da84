import { Refused } from '@/shell/api/errors'
import { BATTERIES, BIKES, mealsOf, SWAPS, type Meal, type MealsByType } from '../meals'

/** A kind of package on the older pages. */
export interface PackageKind {
  text: string
  type: number
  /** Of batteries: 1 alone, 2 with an e-bike. */
  mold?: number
}

/** A shop's packages by type. A type that the server refuses is empty; when it refuses all of them, this throws. */
export async function askForPackages(shopId: string | number, types = [BIKES, BATTERIES, SWAPS]) {
  const packages: MealsByType = new Map()
  const refusals: Refused[] = []
  const ask = (type: number) =>
    mealsOf(shopId, type).catch((error): Meal[] => {
      if (!(error instanceof Refused) || refusals.push(error) === types.length) throw error
      return []
    })
  await Promise.all(types.map(async type => packages.set(type, await ask(type))))
  return packages
}

/** The packages of a kind. For e-bikes only the first one counts. */
export function packagesOf(packages: MealsByType, { type, mold }: PackageKind) {
  const meals = packages.get(type) ?? []
  return mold ? meals.filter(meal => meal.mold === mold) : meals.slice(0, 1)
}
