import { complete } from '@/shell/api/answer'
import { $request } from '@/shell/api/request'
import { readFriendState } from './friendState'

/** Whose number it is. */
export interface PhoneMatch {
  UserId: string | number
  UserName: string
  UserPhone: string
  UserPictureUrl: string
  /** How he stands to the user. */
  IsFriend: number
  /** His name in the phone's address book. */
  displayName?: string
}

export const readMatch = (row: PhoneMatch): PhoneMatch => ({
  ...complete(row, { texts: ['UserName', 'UserPhone', 'UserPictureUrl'] }),
  IsFriend: readFriendState(row.IsFriend),
})

export const askWhose = (phoneList: string[]) =>
  $request<PhoneMatch[] | null>({ url: 'IM/GetUser', method: 'POST', data: { phoneList } })
