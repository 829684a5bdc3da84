import { complete } from '@/shell/api/answer'
import type { Page as ListPage } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'
import { isFeedOutdated } from '../video/shortVideo'

/** Somebody as his own page shows him. */
export interface PersonalPage {
  UserId: string | number
  /** His id in the chat. */
  UserSig: string
  UserName: string
  UserPicture: string
  /** '0' a man, '1' a woman, anything else where nobody knows. */
  UserSex: string
  ShuoBeiNum: string
  PartnerLevel: string
  PersonalProfile: string
  TagList: { TagContent: string }[]
  /** 0 can be asked to be a friend, 1 is one, `OWN` is the person himself. */
  FriendState: number
  /** Whether the person follows him: 0 no, 1 yes, 2 and is followed by him. */
  FocusState: number
  FocusNum: number
  FansNum: number
  DynamicNum: number
  VideoNum: number
  /** Null when he has no shop. */
  ShopId?: string | number | null
  ShopName: string
  ShopPortraitImageUrl: string
}
export const OWN = 2

export const readPersonalPage = (person: PersonalPage) =>
  complete(person, {
    numbers: ['FriendState', 'FocusState', 'FocusNum', 'FansNum', 'DynamicNum', 'VideoNum'],
    texts: [
      'UserSig',
      'UserName',
      'UserPicture',
      'UserSex',
      'ShuoBeiNum',
      'PartnerLevel',
      'PersonalProfile',
      'ShopName',
    ],
    lists: ['TagList'],
  })

/** Somebody in a list of those who follow, or are followed. */
export interface Follower {
  UserId: string | number
  UserName: string
  UserPicture: string
  /** Each of the two follows the other. */
  EachState: boolean
}

const ask = <Data>(action: string, data: object, showLoading = true) =>
  $request<Data | null>({ url: `Video/${action}`, method: 'POST', data, showLoading })

export const askForPerson = (userId: PersonalPage['UserId']) => ask<PersonalPage>('GetPersonalPage', { userId }, false)

/** Whom somebody follows, or his fans. Without `userId` they are the person's. */
export const askForFollowers = (isFans: boolean, page: ListPage, userId?: string) =>
  ask<{ List: Follower[]; TotalCount: number }>(isFans ? 'GetFansList' : 'GetFocusList', { ...page, userId })

/** Follows somebody, or doesn't any more. False when the server doesn't take it. */
export async function setFollowing(userId: PersonalPage['UserId'], follows: boolean, showLoading?: boolean) {
  const { ErrorCode } = follows
    ? await ask('AddFocus', { focusUserId: userId }, showLoading)
    : await ask('DelFocus', { userId }, showLoading)
  if (ErrorCode === 200) isFeedOutdated.value = true
  return ErrorCode === 200
}

/** Somebody no longer follows the person. False when the server doesn't take it. */
export const removeFan = ({ UserId: userId }: Follower) =>
  ask('DelFans', { userId }).then(({ ErrorCode }) => ErrorCode === 200)
