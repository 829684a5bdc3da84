import { storage } from '@/platform/storage'
import { call } from '@/shell/api/call'
import type { Paging } from '@/shell/api/pagedList'
import { flag, id, list, number, paged, type Read, record, text } from '@/shell/api/record'
import { outdateHomes } from '../video/shortVideo'

/** The profile on a user's page. */
export const PersonalPage = record({
  UserId: id,
  /** The user's id in the chat. */
  UserSig: text,
  UserName: text,
  UserPicture: text,
  /** '0' male, '1' female, anything else unknown. */
  UserSex: text,
  ShuoBeiNum: text,
  PartnerLevel: text,
  PersonalProfile: text,
  TagList: list(record({ TagContent: text })),
  /** 0 not a friend, 1 a friend, `OWN` the signed-in user. */
  FriendState: number,
  /** 0 not followed, 1 followed, 2 both follow each other. */
  FocusState: number,
  FocusNum: number,
  FansNum: number,
  DynamicNum: number,
  VideoNum: number,
  /** '' without a shop. */
  ShopId: id,
  ShopName: text,
  ShopPortraitImageUrl: text,
})
export type PersonalPage = Read<typeof PersonalPage>
export const OWN = 2

/** A row in a list of followers or followed users. */
export const Follower = record({
  UserId: id,
  UserName: text,
  UserPicture: text,
  /** Both follow each other. */
  EachState: flag,
})
export type Follower = Read<typeof Follower>

const ask = (action: string, data: object, showLoading = true) => call(`Video/${action}`, data, { showLoading })

export const askForPerson = (userId: PersonalPage['UserId']) =>
  ask('GetPersonalPage', { userId }, false).then(PersonalPage)

/** The followers of a user, or those he follows. Without `userId` the signed-in user's. */
export const askForFollowers = (isFans: boolean, page: Paging, userId?: string) =>
  ask(isFans ? 'GetFansList' : 'GetFocusList', { ...page, userId }).then(paged(Follower))

let changes = 0
/** Counts what was done to users and their videos here: a user's page that is older loads again. */
export function countChanges() {
  if (Number(storage.get('isVideo')) === 1) changes++
  storage.remove('isVideo')
  return changes
}

/** Follows or unfollows a user. */
export async function setFollowing(userId: PersonalPage['UserId'], follows: boolean, showLoading?: boolean) {
  await (follows ? ask('AddFocus', { focusUserId: userId }, showLoading) : ask('DelFocus', { userId }, showLoading))
  outdateHomes()
}

/** Removes one of the user's followers. */
export const removeFan = ({ UserId: userId }: Follower) => ask('DelFans', { userId }).then(outdateHomes)
