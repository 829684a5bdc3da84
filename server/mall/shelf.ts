import { type Goods, goods } from './catalogue.ts'
import { meals } from './meals.ts'

/** `goods` and `meals` have the products on sale; `all` also has those that were taken down, in the same order. */
const shelves = [goods, meals].map((onSale: Goods[]) => ({ onSale, all: [...onSale] }))

export const productsOf = (shopIds: string[]) =>
  shelves.flatMap(({ all }) => all).filter(({ ShopId }) => shopIds.includes(ShopId))

export const isOnSale = (item: Goods) => shelves.some(({ onSale }) => onSale.includes(item))

/** Puts a product on sale, or takes it down so that it can't be ordered. */
export function shelve(item: Goods, isWanted: boolean) {
  for (const { onSale, all } of shelves) {
    const left = all.filter(other => (other === item ? isWanted : onSale.includes(other)))
    onSale.splice(0, Infinity, ...left)
  }
}

/** Deletes a product. */
export function discard(item: Goods) {
  shelve(item, false)
  for (const { all } of shelves) if (all.includes(item)) all.splice(all.indexOf(item), 1)
}
