import { perUser } from '../core/accounts.ts'
import { now } from '../core/clock.ts'

/** Products or shops that a user has marked or viewed: ids with the time, the newest last. */
export const marks = () => perUser(() => new Map<string, number>())

export const favouriteGoods = marks()
export const favouriteShops = marks()
export const seenGoods = marks()

/** Adds an id as the newest. */
export function mark(list: Map<string, number>, id: string) {
  list.delete(id)
  list.set(id, now())
}
export const newestFirst = (list: Map<string, number>) => [...list].reverse().map(([id, time]) => ({ id, time }))
