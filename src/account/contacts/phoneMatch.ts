import { complete } from '@/shell/api/answer'
import { $request } from '@/shell/api/request'

/** Whose number it is. */
export interface PhoneMatch {
  UserId: string | number
  UserName: string
  UserPhone: string
  UserPictureUrl: string
  /** 0 can be asked, 1 or 2 is a friend already, 3 nobody has the number. */
  IsFriend: number
  /** His name in the phone's address book. */
  displayName?: string
}

export const readMatch = (row: PhoneMatch): PhoneMatch =>
  complete(row, { numbers: ['IsFriend'], texts: ['UserName', 'UserPhone', 'UserPictureUrl'] })

export const askWhose = (phoneList: string[]) =>
  $request<PhoneMatch[] | null>({ url: 'IM/GetUser', method: 'POST', data: { phoneList } })
