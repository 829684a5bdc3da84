import { perUser, secret, type Account } from '../core/accounts.ts'
import { refuse, signedIn, type Controller } from '../core/call.ts'
import type { TripHandlers } from './handlers.ts'

/** A user of the app as the rental side knows him. */
export interface Rider {
  id: number
  userName: string
  phone: string
  /** In yuan. */
  wallet: number
  /** The salesman who won him, and his group; '' for none. */
  salesman: string
  group: string
}

export const riderOf = perUser((account): Rider => ({
  id: 500000 + account.UserId,
  userName: account.UserName,
  phone: account.UserPhone,
  wallet: 0,
  salesman: '',
  group: '',
}))

const tokens = new Map<string, Account>()
/** The rider whom a rental token names. */
export const riderByToken = (token: string) => {
  const account = tokens.get(token)
  return account && riderOf(account)
}
const signedInRider = (token: string, id: number) => {
  const rider = riderByToken(token)
  return rider && rider.id === id ? rider : refuse('请先登录出行服务')
}

/** A rented e-bike or battery, or the wait for one. */
export interface RentalOrder {
  id: string
  uid: number
  shop: string
  /** 0 and 1 wait for a device, 2 in use, 3 frozen, above that finished. */
  state: number
  /** 1 e-bike, 2 battery. */
  dtype: 1 | 2
}
export const rentalOrders: RentalOrder[] = []

const shopRows: [name: string, type: 1 | 2 | 3, area: string, address: string, longitude: number, latitude: number][] =
  [
    ['朔贝出行国贸店', 1, '440303', '深圳市罗湖区人民南路3005号', 114.1199, 22.5411],
    ['朔贝出行会展店', 1, '440304', '深圳市福田区福华三路118号', 114.0601, 22.5327],
    ['骑士之家科技园店', 3, '440305', '深圳市南山区科苑路15号', 113.9446, 22.5405],
  ]

export const rentalShops = shopRows.map(([shopName, shopType, countyCode, shopAddress, x, y], index) => ({
  ...{ shopId: `${1001 + index}`, shopName, shopType, shopState: 1, countyCode, shopAddress },
  ...{ shopLongtitude: String(x), shopLatitude: String(y), shopLogo: '/img/motor-scooter.svg' },
  ...{ shopUserPhone: `1380013800${index + 1}`, shopMerchantId: `${2001 + index}` },
}))
const findShop = (id?: string) => rentalShops.find(shop => shop.shopId === id) ?? refuse('店铺不存在')

/** Devices by their codes, each with the shop that it belongs to. */
export const bikes: Record<string, string> = { '88010001': '1001', '88010002': '1002', '88010003': '1003' }
export const batteries: Record<string, string> = { BT60010001: '1001', BT60010002: '1002', BT60010003: '1003' }

const orderList: TripHandlers[string] = (call, token) => {
  // whoever isn't signed in here has no orders
  const rider = riderByToken(token)
  const wanted = (field: string, value: unknown) => !call.text(field) || call.text(field) === String(value)
  const records = rentalOrders.filter(
    order =>
      order.uid === rider?.id &&
      wanted('shop', order.shop) &&
      wanted('state', order.state) &&
      wanted('type', order.dtype),
  )
  const size = call.number('pageSize', 10)
  const from = (call.number('pageNum', 1) - 1) * size
  return { records: records.slice(from, from + size), total: records.length }
}

export const riders: TripHandlers = {
  '/merchantShop/selectByShopId': call => findShop(call.text('shopId')),
  '/bike/selectShopByCode': call => findShop(bikes[call.text('id')] ?? refuse('未找到该车辆')),
  '/battery/selShopByBatteryId': call => findShop(batteries[call.text('batteryId')] ?? refuse('未找到该电池')),
  '/MealOrderController/OrderList': orderList,
  '/OrderList': orderList,
  '/MemberUser/updateSalesman'(call, token) {
    signedInRider(token, call.number('id')).salesman = call.text('salesman')
  },
  '/MemberGroup/update'(call, token) {
    signedInRider(token, call.number('userId')).group = call.text('virtualId') || refuse('团队不存在')
  },
}

/** The way into the rental side for a user of the app. */
export const riderSignIn: Controller = {
  'TaZeLiTravel/AuthorizationLogin': signedIn(({ user }) => {
    const token = secret()
    tokens.set(token, user)
    return { data: { token, userInfo: riderOf(user) }, WechatOpenId: user.wechat ?? '' }
  }),
}
