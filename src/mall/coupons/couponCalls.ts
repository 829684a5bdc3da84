import { call } from '@/shell/api/call'
import type { Paging } from '@/shell/api/pagedList'
import { paged } from '@/shell/api/record'
import { Gift, ShopCoupon, UserCoupon } from './coupons'

const ask = (url: string, data: object) => call(url, data, { showLoading: false })

/** One page of the user's own coupons. */
export const askForCoupons = (page: Paging) => ask('UserCoupons/GetUserCoupons', page).then(paged(UserCoupon))

const noFilter = { couponsState: 0, couponsType: 0, couponsName: '', startTime: '', endTime: '' }
/** One page of the coupons that a shop lets users take. */
export const askForShopCoupons = (shopId: string | undefined, page: Paging) =>
  ask('UserCoupons/SelectShopCoupons', { shopId, ...noFilter, ...page }).then(paged(ShopCoupon))

/** One page of the user's gifts. */
export const askForGifts = (page: Paging) => ask('CharmValue/SelectGift', page).then(paged(Gift))
