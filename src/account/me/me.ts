import { storage } from '@/platform/storage'
import { chatIdentity, saveChatIdentity } from '@/shell/session/identity'
import type { User } from '@/shell/session/user'

/** The user's own record as the me tab shows it. Amounts and dates are shown as the server writes them. */
export interface Me extends User {
  ShuoBeiNum?: string
  UserIntegral?: number
  IsUserMembership?: boolean
  MembershipEndTime?: string
  AccountBalance?: number
  RakeBackAccount?: number
  /** 1 for the owner of a store, 0 for everybody else. */
  ShopNumber?: number
  ShopId?: string
  PartnerLevel?: string
  PartnerJoiningAreas?: string
  BackGroundImage?: string
}

/** Keeps what other pages read of the user. The chat identity keeps its id and signature. */
export function rememberUser({ UserId, UserName, UserPicture, UserPhone }: Me) {
  storage.set('userIds', UserId)
  storage.set('myData', { img: UserPicture, phone: UserPhone })
  storage.set('phone', UserPhone)
  saveChatIdentity({ ...chatIdentity(), user: UserName, img: UserPicture })
}
