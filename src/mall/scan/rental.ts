import { hideLoading, notice, showLoading } from '@/shell/page/dialogs'
import { useTrip, useTrips, type RentalShop } from '@/shell/store/riderSession'
import { $http } from '@/shell/api/tripRequest'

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

interface RentalOrder {
  /** 2: in use. */
  state: number
}

/** Looks up a shop and makes it the rider's own. Answers nothing when there is none, which the person was then told. */
export async function bindShop(
  { session }: Rental,
  [path, data, method]: [path: string, data: Record<string, unknown>, method?: 'GET'],
) {
  showLoading('获取店铺中')
  try {
    const { ok, msg, data: shop } = await $http<RentalShop | null>(path, data, { method })
    if (!ok || !shop) return void notice(msg || '出错啦')
    session().commitShop(shop)
    return String(shop.shopId)
  } finally {
    hideLoading()
  }
}

/** The rider's orders at a shop that are in use: `type` 1 e-bikes, 2 batteries. Nothing when it can't be told. */
export async function ordersAt(shop: string, type: 1 | 2, { orderList }: Rental) {
  showLoading('加载中')
  try {
    const data = { uid: useTrips().userInfo.id, shop, state: 2, type }
    const answer = await $http<{ records: RentalOrder[] } | null>(orderList, data, { json: true })
    if (answer.ok) return answer.data?.records ?? []
    notice(answer.msg)
  } finally {
    hideLoading()
  }
}
