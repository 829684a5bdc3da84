import { call } from '@/shell/api/call'
import type { Page as ListPage } from '@/shell/api/pagedList'
import { flag, id, list, number, paged, record, text, type Read } from '@/shell/api/record'
import { isFeedOutdated } from '../video/shortVideo'

/** Somebody as his own page shows him. */
export const PersonalPage = record({
  UserId: id,
  /** His id in the chat. */
  UserSig: text,
  UserName: text,
  UserPicture: text,
  /** '0' a man, '1' a woman, anything else where nobody knows. */
  UserSex: text,
  ShuoBeiNum: text,
  PartnerLevel: text,
  PersonalProfile: text,
  TagList: list(record({ TagContent: text })),
  /** 0 can be asked to be a friend, 1 is one, `OWN` is the person himself. */
  FriendState: number,
  /** Whether the person follows him: 0 no, 1 yes, 2 and is followed by him. */
  FocusState: number,
  FocusNum: number,
  FansNum: number,
  DynamicNum: number,
  VideoNum: number,
  /** Empty when he has no shop. */
  ShopId: id,
  ShopName: text,
  ShopPortraitImageUrl: text,
})
export type PersonalPage = Read<typeof PersonalPage>
export const OWN = 2

/** Somebody in a list of those who follow, or are followed. */
export const Follower = record({
  UserId: id,
  UserName: text,
  UserPicture: text,
  /** Each of the two follows the other. */
  EachState: flag,
})
export type Follower = Read<typeof Follower>

const ask = (action: string, data: object, showLoading = true) => call(`Video/${action}`, data, { showLoading })

export const askForPerson = (userId: PersonalPage['UserId']) =>
  ask('GetPersonalPage', { userId }, false).then(PersonalPage)

/** Whom somebody follows, or his fans. Without `userId` they are the person's. */
export const askForFollowers = (isFans: boolean, page: ListPage, userId?: string) =>
  ask(isFans ? 'GetFansList' : 'GetFocusList', { ...page, userId }).then(paged(Follower))

/** Follows somebody, or doesn't any more. */
export async function setFollowing(userId: PersonalPage['UserId'], follows: boolean, showLoading?: boolean) {
  await (follows ? ask('AddFocus', { focusUserId: userId }, showLoading) : ask('DelFocus', { userId }, showLoading))
  isFeedOutdated.value = true
}

/** Somebody no longer follows the person. */
export const removeFan = ({ UserId: userId }: Follower) => ask('DelFans', { userId })
