import { storage } from '@/platform/storage'
import { call, quietCall } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { flag, id, number, optional, type Read, record, text } from '@/shell/api/record'
import { chatIdentity, saveChatIdentity } from '@/shell/session/identity'
import { type User, userFields } from '@/shell/session/user'

/** The user's own record as the me tab shows it. Amounts and dates are shown as the server writes them. */
export const Me = record({
  ...userFields,
  ShuoBeiNum: text,
  UserIntegral: optional(text),
  IsUserMembership: flag,
  MembershipEndTime: optional(text),
  AccountBalance: optional(text),
  RakeBackAccount: optional(text),
  /** 1 for the owner of a store, 0 for everybody else. */
  ShopNumber: optional(number),
  ShopId: optional(id),
  PartnerLevel: text,
  PartnerJoiningAreas: text,
  BackGroundImage: text,
})
export type Me = Read<typeof Me>

const Carbon = record({ IsCarbonIntegral: flag })
/** Whether carbon points are switched on. Undefined when refused, so that their entry stays as it is. */
export const askForCarbon = () => quietCall('CarbonIntegral/IsCarbonIntegral').then(Carbon).catch(orNothing)

const Certification = record({ CertificationState: text })
/** The state of the user's station certification, '' when unknown. */
export const askForStationState = async () =>
  (await call('StationCertification/If5sStationCertification').then(Certification))?.CertificationState ?? ''

/** Stores what other pages read of the user. The chat identity keeps its id and signature. */
export function rememberUser({ UserId, UserName, UserPicture, UserPhone }: User) {
  storage.set('userIds', UserId)
  storage.set('myData', { img: UserPicture, phone: UserPhone })
  storage.set('phone', UserPhone)
  saveChatIdentity({ ...chatIdentity(), user: UserName, img: UserPicture })
}
