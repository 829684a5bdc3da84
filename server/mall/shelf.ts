import { goods, type Goods } from './catalogue.ts'
import { meals } from './meals.ts'

/** The lists of the mall hold what is on sale; here is all that its shops have, in the same order. */
const shelves = [goods, meals].map((onSale: Goods[]) => ({ onSale, all: [...onSale] }))

export const productsOf = (shopIds: string[]) =>
  shelves.flatMap(({ all }) => all).filter(({ ShopId }) => shopIds.includes(ShopId))

export const isOnSale = (item: Goods) => shelves.some(({ onSale }) => onSale.includes(item))

/** Puts a product on sale, at its place in the lists, or takes it out of them. Nobody can order it then. */
export function shelve(item: Goods, isWanted: boolean) {
  for (const { onSale, all } of shelves) {
    const left = all.filter(other => (other === item ? isWanted : onSale.includes(other)))
    onSale.splice(0, Infinity, ...left)
  }
}

/** Its shop has the product no more. */
export function discard(item: Goods) {
  shelve(item, false)
  for (const { all } of shelves) if (all.includes(item)) all.splice(all.indexOf(item), 1)
}
