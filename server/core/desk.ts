import { later } from './clock.ts'

/** Something outside the app that waits for somebody to act on it, with what can be done. */
export interface DeskRow {
  id: string
  text: string
  acts: Record<string, () => unknown>
}

const groups = new Map<string, () => DeskRow[]>()

/** Puts a group of such things on the page of the local services. `rows` is asked anew each time. */
export const addToDesk = (group: string, rows: () => DeskRow[]) => void groups.set(group, rows)

export const deskGroups = () => [...groups].map(([group, rows]) => ({ group, rows: rows() }))

/** What waits for a decision passes after a while, unless somebody decides before. */
export const passLater = (isWaiting: () => boolean, pass: () => unknown) => later(90000, () => isWaiting() && pass())

/** Does what a button of that page says, unless it has happened meanwhile. */
export const act = (group: string, id: string, name: string) =>
  groups
    .get(group)?.()
    .find(row => row.id === id)
    ?.acts[name]?.()
