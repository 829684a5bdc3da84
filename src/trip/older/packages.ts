import type { MealsByType } from '../meals'

/** A kind of package on the older pages. */
export interface PackageKind {
  text: string
  type: number
  /** Of batteries: 1 alone, 2 with an e-bike. */
  mold?: number
}

/** The packages of a kind. For e-bikes only the first one counts. */
export function packagesOf(packages: MealsByType | undefined, { type, mold }: PackageKind) {
  const meals = packages?.get(type) ?? []
  return mold ? meals.filter(meal => meal.mold === mold) : meals.slice(0, 1)
}
