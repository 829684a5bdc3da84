import { later } from './clock.ts'

/** Something that waits for somebody outside the app, such as a shop or a reviewer, with what he can do. */
export interface AdminItem {
  id: string
  text: string
  acts: Record<string, () => unknown>
}

const groups = new Map<string, () => AdminItem[]>()

/** Adds a group of items to the admin page, which reads them anew each time. */
export const addAdminGroup = (group: string, items: () => AdminItem[]) => void groups.set(group, items)

export const adminGroups = () => [...groups].map(([group, items]) => ({ group, rows: items() }))

/** Approves what waits for a decision after a while, unless somebody has decided before. */
export const passLater = (isWaiting: () => boolean, pass: () => unknown) => later(90000, () => isWaiting() && pass())

/** Runs an action of the admin page, unless its item has changed meanwhile. */
export const act = (group: string, id: string, name: string) =>
  groups
    .get(group)?.()
    .find(item => item.id === id)
    ?.acts[name]?.()
