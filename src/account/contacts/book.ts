import { complete } from '@/shell/api/answer'
import type { ChatPeer } from '@/shell/session/openChat'

/** The tabs of the contacts book. The code says what the people in it are to the user. */
export const tabs = [
  { title: '好友', betweenCode: 2, empty: '暂无好友～' },
  { title: '意向推荐官', betweenCode: 1, empty: '暂无意向推荐官～' },
  { title: '我的推荐官', betweenCode: 3, empty: '暂无推荐官～' },
]

/** Whom a chat is opened with, and what the book tells of him. */
export interface Contact extends ChatPeer {
  user: string
  img: string
  IsMembers: boolean
  PartnerLevel: string
  letter: string
}

export const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']

export function readContact(row: any): Contact {
  const whole = complete(row, { texts: ['UserName', 'UserSig', 'UserPicture', 'PartnerLevel', 'FirstLetter'] })
  const first = whole.FirstLetter.toUpperCase()
  return {
    user: whole.UserName,
    userId: whole.UserSig,
    img: whole.UserPicture,
    IsMembers: !!whole.IsMembers,
    PartnerLevel: whole.PartnerLevel,
    ChatUserId: whole.UserId,
    // nobody is lost for want of a letter
    letter: letters.includes(first) ? first : '#',
  }
}

/** One group for each letter, also for those without anybody. Within a group the server's order stays. */
export const byLetter = (contacts: Contact[]) =>
  letters.map(letter => ({ letter, letterlist: contacts.filter(contact => contact.letter === letter) }))
