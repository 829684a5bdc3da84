import { shallowRef } from 'vue'
import { storage } from '@/platform/storage'
import { chatIdentity } from './identity'

/** Somebody by the ids that servers give him: in the chat, in the rest of the app, or both. */
export interface Person {
  UserSig?: string
  UserId?: string | number
}

/** Whom each user of this phone wants to hear and see nothing of, by the user's own id in the chat. */
type Lists = Record<string, Person[]>
const lists = shallowRef(storage.get<Lists>('blockedPeers') || {})

const own = () => chatIdentity().userId ?? ''
const isSame = (one: Person, other: Person) =>
  (!!one.UserSig && one.UserSig === other.UserSig) || (!!one.UserId && String(one.UserId) === String(other.UserId))

function change(to: (list: Person[]) => Person[]) {
  lists.value = { ...lists.value, [own()]: to(lists.value[own()] ?? []) }
  storage.set('blockedPeers', lists.value)
}

/** Lists that leave out whom the user has blocked follow by themselves when he blocks or unblocks somebody. */
export const isBlocked = (person: Person) => !!lists.value[own()]?.some(other => isSame(other, person))

export const block = ({ UserSig, UserId }: Person) => change(list => [...list, { UserSig, UserId }])
export const unblock = (person: Person) => change(list => list.filter(other => !isSame(other, person)))
