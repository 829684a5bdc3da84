import { hideLoading, notice, showLoading } from '@/shell/dialogs'
import { useTrip, useTrips } from '@/shell/store/riderSession'
import { $http } from '@/shell/tripRequest'

/** The rental screens exist in two generations; an e-bike's code leads to the one that the scan started from. */
export const rentals = {
  newer: {
    session: useTrips,
    orderList: '/MealOrderController/OrderList',
    packages: 'trip/pages/rentCarMeal/rentCarMeal',
    bikes: 'trip/pages/MyNewCar/MyNewCar',
    shop: 'trip/pages/shop_copy/shop_copy',
  },
  older: {
    session: useTrip,
    orderList: '/OrderList',
    packages: 'navPage/tripPage/rentCar',
    bikes: 'navPage/tripPage/myCarList',
    shop: 'navPage/tripPage/shop',
  },
}
export type Rental = (typeof rentals)[keyof typeof rentals]

/** The sign-in of the newer screens is the current one; the older one may be somebody's of long ago. */
export const signedInRider = () => [useTrips(), useTrip()].find(({ token, userInfo }) => token && userInfo.id)
export type Rider = NonNullable<ReturnType<typeof signedInRider>>

interface RentalOrder {
  /** 2: in use. */
  state: number
}

/**
 * Looks up the shop that a device belongs to, makes it the rider's shop, and answers with his orders there:
 * `type` 1 e-bikes, 2 batteries. Answers nothing when it failed, which the user was then told.
 */
export async function ordersAtShopOf(
  lookup: { url: string; data: Record<string, unknown> },
  type: 1 | 2,
  rental: Rental,
  { token, userInfo }: Rider,
) {
  showLoading('加载中……')
  let shopId: string
  try {
    const { success, msg, data: shop } = (await $http(lookup)).data
    if (!success) return void notice(msg)
    rental.session().commitShop(shop)
    shopId = shop.shopId
  } catch {
    return void notice('出错啦')
  } finally {
    hideLoading()
  }

  showLoading('加载中')
  try {
    const { state, data } = (
      await $http<{ records: RentalOrder[] }>({
        url: rental.orderList,
        method: 'POST',
        header: { 'Content-Type': 'application/json', Authorization: token },
        data: JSON.stringify({ uid: userInfo.id, shop: shopId, state: 2, type }),
      })
    ).data
    return state === 'success' ? { shopId, orders: data.records } : undefined
  } catch (error) {
    return void notice(`错误：${JSON.stringify(error)}`)
  } finally {
    hideLoading()
  }
}
