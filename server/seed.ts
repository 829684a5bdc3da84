import { seedPartner } from './account/partner.ts'
import { seedPoints } from './account/points.ts'
import { seedChats, seedFavourites, seedMe } from './account/seed.ts'
import { accounts, addAccount, keepSignedIn } from './core/accounts.ts'
import { turnClockBack } from './core/clock.ts'
import { orderFlight, seedBillsAndTravel } from './local/seed.ts'
import { seedCart, seedPurchases } from './mall/seed.ts'
import { seedApplicant } from './merchant/applicantSeed.ts'
import { seedOwner } from './merchant/ownerSeed.ts'
import { callsOf } from './seedCalls.ts'
import { seedFollows } from './social/follows.ts'
import { seedPosts } from './social/postSeed.ts'
import { seedVideos } from './social/videoSeed.ts'
import { seedRentals } from './trip/seed.ts'

/**
 * Creates the sample accounts, one of which has used the app for two months, so that every page has something to show. Each
 * area says by `daysAgo` what happened when. Nearly all data comes from calls to the services.
 */
export function seedAccounts() {
  const me = addAccount('13800000000', {
    UserName: '小明',
    UserBirthday: '1996-05-20',
    hasProfile: true,
    UserPicture: 'Upload/Image/System/20210527/210527094902860708boy.png',
  })
  const friend = addAccount('13800000003', { UserName: '林小月', UserSex: 1, hasProfile: true })
  seedMe(me)
  seedPurchases(me, friend)
  seedBillsAndTravel(me)
  seedRentals(me, friend)
  seedChats(me)
  turnClockBack(0)

  callsOf(friend)('IM/AddFriend', { friendId: me.UserId, instructions: '我是林小月', note: '小明' })
  seedPosts()
  seedVideos()
  seedFollows(me)
  seedPartner(me)
  orderFlight(me, 'HGH', 5, '王小明')
  seedCart(me)
  seedFavourites(me)
  seedApplicant()
  seedOwner()
  seedPoints(me, callsOf(me), 1280)
  accounts.forEach(keepSignedIn)
}
