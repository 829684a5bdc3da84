import { profileOf, tagsOf } from '../account/profile.ts'
import { type Account, accounts } from '../core/accounts.ts'
import { type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { isMember } from '../core/wallet.ts'
import { shops } from '../mall/catalogue.ts'
import { storeOf } from '../merchant/storeModel.ts'
import { bots, findPerson, friendState } from './people.ts'
import { postsOf } from './postModel.ts'
import { fansOf, followedBy, isPublic, videosOf } from './videoModel.ts'

/** 0 doesn't follow, 1 follows, 2 both follow each other. */
function focusState(me: Account, other: Account) {
  if (!followedBy(me).has(other)) return 0
  return followedBy(other).has(me) ? 2 : 1
}

/** Lists accounts around the named user, or around the caller when no user is named. */
const peopleOf = (find: (owner: Account) => Account[]) =>
  signedIn(call => {
    const owner = call.text('userId') ? findPerson(call.text('userId')) : call.user
    const row = (other: Account) => ({
      UserId: other.UserId,
      UserName: other.UserName,
      UserPicture: other.UserPicture,
      EachState: focusState(owner, other) === 2 ? 1 : 0,
    })
    return paged(find(owner).map(row), call)
  })

export const follows: Controller = {
  'Video/GetPersonalPage': signedIn(call => {
    const other = call.text('userId') ? findPerson(call.text('userId')) : call.user
    const isOwn = other === call.user
    const { UserId, UserSig, UserName, UserPicture, UserSex } = other
    const { ShuoBeiNum, PersonalProfile, PartnerLevel } = profileOf(other)
    const { AuditStatus, ShopId } = storeOf(other)
    const shop = AuditStatus === 1 ? shops.find(shop => shop.ShopId === ShopId) : undefined
    return {
      UserId,
      UserSig,
      UserName,
      UserPicture,
      UserSex,
      ShuoBeiNum,
      PersonalProfile,
      VipState: isMember(other),
      PartnerLevel,
      TagList: tagsOf(other),
      ShopName: shop?.ShopName ?? '',
      ShopPortraitImageUrl: shop?.ShopPortraitImageUrl ?? '',
      ShopType: shop ? 1 : 0,
      ShopId: shop?.ShopId ?? null,
      FriendState: isOwn ? 2 : friendState(call.user, other),
      FocusState: focusState(call.user, other),
      FocusNum: followedBy(other).size,
      FansNum: fansOf(other).length,
      DynamicNum: postsOf(other).length,
      VideoNum: videosOf(other).filter(video => isOwn || isPublic(video)).length,
    }
  }),

  'Video/GetFocusList': peopleOf(owner => [...followedBy(owner)].reverse()),
  'Video/GetFansList': peopleOf(fansOf),
  'Video/AddFocus': signedIn(call => {
    const other = findPerson(call.text('focusUserId'))
    if (other === call.user) refuse('不能关注自己')
    followedBy(call.user).add(other)
  }),
  'Video/DelFocus': signedIn(call => void followedBy(call.user).delete(findPerson(call.text('userId')))),
  'Video/DelFans': signedIn(call => void followedBy(findPerson(call.text('userId'))).delete(call.user)),
}

/** Lets the other seed accounts follow the main one and some bots. */
export function seedFollows(me: Account) {
  const others = accounts.filter(one => one.hasProfile && one !== me && !bots.includes(one))
  for (const [at, one] of others.entries()) {
    const known = bots.filter((_, step) => step === 0 || (step + at) % 3 === 0)
    for (const followed of [me, ...known]) followedBy(one).add(followed)
  }
}
