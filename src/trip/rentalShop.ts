import { dial, showInMapApp } from '@/platform/otherApps'
import { mustHave } from '@/shell/api/call'
import { notice } from '@/shell/page/dialogs'
import { RentalShop } from '@/shell/rental/riderSession'
import { tripCall } from '@/shell/rental/tripCall'
import { TRIP_STATIC_URL } from '@/shell/settings'

/** Undefined when there is no such shop. */
export const askForShop = (shopId: string | number, lost?: string) =>
  tripCall('/merchantShop/selectByShopId', { shopId }, { lost }).then(RentalShop)
/** Loads the shop that a page needs. */
export const theShop = async (shopId: string | number) => mustHave(await askForShop(shopId), '未找到该店铺')

/** The text for a shop's type. */
export const shopKind = (type = 0) => ['', '自营', '入驻', '加盟'][type] || '未知'

/** The logo of a shop, with a default for shops that send none. */
export const logoOf = (shop?: Partial<RentalShop>) => shop?.shopLogo || `${TRIP_STATIC_URL}/shop_avator.png`

/** The state of a shop that swaps no batteries. */
export const SWAPS_NONE = 2

/** The opening hours of all shops. */
export const USUAL_HOURS = '09:00-19:30'

export const callShop = ({ shopUserPhone }: Partial<RentalShop>) =>
  shopUserPhone ? dial(shopUserPhone) : notice('该店铺没有留下电话')

/** Shows the shop in the phone's map app, for navigation. */
export const leadToShop = ({ shopName = '', shopLongtitude, shopLatitude }: Partial<RentalShop>) =>
  shopLatitude && shopLongtitude
    ? showInMapApp({ name: shopName, longitude: shopLongtitude, latitude: shopLatitude })
    : notice('该店铺没有留下位置')
