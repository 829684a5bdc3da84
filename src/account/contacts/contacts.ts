import { flag, id, record, text } from '@/shell/api/record'
import type { ChatPeer } from '@/shell/session/openChat'
import { personal } from '@/shell/store/personal'

/** The tabs of the contacts. `betweenCode` is what the people in them are to the user. */
export const tabs = [
  { title: '好友', betweenCode: 2, empty: '暂无好友～' },
  { title: '意向推荐官', betweenCode: 1, empty: '暂无意向推荐官～' },
  { title: '我的推荐官', betweenCode: 3, empty: '暂无推荐官～' },
]

/** Whether the contacts have to be loaded: when their page opens, and once a request was accepted. */
export const isGetfriend = personal(() => false)

/** A contact, who is also the peer of a chat. */
export interface Contact extends ChatPeer {
  user: string
  img: string
  IsMembers: boolean
  PartnerLevel: string
  letter: string
}

export const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']

const Row = record({
  UserId: id,
  UserName: text,
  UserSig: text,
  UserPicture: text,
  IsMembers: flag,
  PartnerLevel: text,
  FirstLetter: text,
})
export function readContact(sent: unknown): Contact | undefined {
  const row = Row(sent)
  if (!row) return
  const first = row.FirstLetter.toUpperCase()
  return {
    user: row.UserName,
    userId: row.UserSig,
    img: row.UserPicture,
    IsMembers: row.IsMembers,
    PartnerLevel: row.PartnerLevel,
    ChatUserId: row.UserId,
    // contacts without a letter are listed under #
    letter: letters.includes(first) ? first : '#',
  }
}

/** One group for each letter, also for those without anybody. Within a group the server's order stays. */
export function byLetter(contacts: Contact[]) {
  const groups = letters.map(letter => ({ letter, letterlist: [] as Contact[] }))
  for (const contact of contacts) groups[letters.indexOf(contact.letter)].letterlist.push(contact)
  return groups
}
