import { refusal } from '@/shell/api/tripRequest'
import { askForMeals, BATTERIES, BIKES, SWAPS, type Meal } from '../meals'

/** What the older pages rent out. */
export interface PackageKind {
  text: string
  type: number
  /** Of batteries: 1 alone, 2 with an e-bike. */
  mold?: number
}

/** What a shop has, by the type of its packages. What it refuses it hasn't, unless it refuses everything. */
export type Packages = Map<number, Meal[]>
export async function askForPackages(shopId: unknown, types = [BIKES, BATTERIES, SWAPS]): Promise<Packages> {
  const lists = await Promise.all(types.map(type => askForMeals(shopId, type)))
  if (!lists.some(Boolean)) throw refusal('套餐没有加载出来')
  return new Map(types.map((type, at) => [type, lists[at] ?? []]))
}

/** The packages of a kind. Of e-bikes a shop rents out the first. */
export function packagesOf(packages: Packages, { type, mold }: PackageKind) {
  const meals = packages.get(type) ?? []
  return mold ? meals.filter(meal => meal.mold === mold) : meals.slice(0, 1)
}
