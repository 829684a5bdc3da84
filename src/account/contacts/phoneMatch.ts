import { call } from '@/shell/api/call'
import { id, list, type Read, record, text } from '@/shell/api/record'
import { friendState } from './friendState'

/** The account of a phone number. */
const PhoneMatch = record({
  UserId: id,
  UserName: text,
  UserPhone: text,
  UserPictureUrl: text,
  IsFriend: friendState,
})
export type PhoneMatch = Read<typeof PhoneMatch> & {
  /** His name in the phone's address book. */
  displayName?: string
}

export const askWhose = (phoneList: string[]): Promise<PhoneMatch[]> =>
  call('IM/GetUser', { phoneList }).then(list(PhoneMatch))
