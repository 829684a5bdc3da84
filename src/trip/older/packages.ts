import { refusal } from '@/shell/api/tripRequest'
import { BATTERIES, BIKES, mealsOf, SWAPS, type Meal } from '../meals'

/** What the older pages rent out. */
export interface PackageKind {
  text: string
  type: number
  /** Of batteries: 1 alone, 2 with an e-bike. */
  mold?: number
}

/** What a shop has, by the type of its packages. What it refuses it hasn't, unless it refuses everything. */
export type Packages = Map<number, Meal[]>
export async function askForPackages(shopId: string | number, types = [BIKES, BATTERIES, SWAPS]): Promise<Packages> {
  const answers = await Promise.all(types.map(type => mealsOf(shopId, type)))
  if (!answers.some(({ ok }) => ok)) throw refusal(answers[0].msg)
  return new Map(types.map((type, at) => [type, answers[at].meals]))
}

/** The packages of a kind. Of e-bikes a shop rents out the first. */
export function packagesOf(packages: Packages, { type, mold }: PackageKind) {
  const meals = packages.get(type) ?? []
  return mold ? meals.filter(meal => meal.mold === mold) : meals.slice(0, 1)
}
