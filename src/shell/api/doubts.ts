import { storage } from '@/platform/storage'
import type { QueryInput } from '../page/navigation'
import { chatIdentity } from '../session/identity'

/** Where a user sees what he has sent, such as his orders. */
export interface List {
  /** Tells the lists apart. */
  name: string
  /** Its page; complaints have none. */
  path?: string
  query?: QueryInput
  /** On the rental side: whose list it is, since the rider may be somebody else than the user. */
  rider?: string
}

/** Something that may have been paid or sent, though its user hasn't seen the result. */
export interface Doubt {
  key: number
  user?: string
  list: List
  at: number
  /** What it is about, where that has an id, such as the orders that are paid. */
  of?: string
  /** The payment, by which the server knows whether the money has arrived. */
  payment?: string
  /** On the rental side: the rider's money before he paid, in cents. Once he has more it has arrived. */
  balance?: number
}

const DAY = 24 * 3600000
/** They belong to the phone, so that they survive a restart and another login. */
const all = () => (storage.get<Doubt[]>('doubts') || []).filter(({ at }) => Math.abs(Date.now() - at) < DAY)
const keep = (doubts: Doubt[]) => storage.set('doubts', doubts.length ? doubts : undefined)

/** What is in doubt on one of the user's lists. */
export function doubtsOn({ name, rider }: List) {
  const { userId } = chatIdentity()
  return all().filter(({ user, list }) => user === userId && list.name === name && list.rider === rider)
}
/** The payment with this id, if it is in doubt. */
export const doubtAbout = (payment: string) => all().find(doubt => doubt.payment === payment)

export function leaveDoubt(list: List, known: Pick<Doubt, 'of' | 'payment' | 'balance'> = {}): Doubt {
  const doubt = { key: Math.random(), user: chatIdentity().userId, list, at: Date.now(), ...known }
  keep([...all(), doubt])
  return doubt
}
export const endDoubts = (...ended: Doubt[]) => keep(all().filter(({ key }) => !ended.some(doubt => doubt.key === key)))
