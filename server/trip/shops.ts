import { refuse, type Call } from '../core/call.ts'
import type { TripHandlers } from './handlers.ts'

const shopRows: [name: string, type: 1 | 2 | 3, area: string, address: string, longitude: number, latitude: number][] =
  [
    ['朔贝出行国贸店', 1, '440303', '深圳市罗湖区人民南路3005号', 114.1199, 22.5411],
    ['朔贝出行会展店', 1, '440304', '深圳市福田区福华三路118号', 114.0601, 22.5327],
    ['骑士之家科技园店', 3, '440305', '深圳市南山区科苑路15号', 113.9446, 22.5405],
    ['小蓝换电福民店', 2, '440304', '深圳市福田区福民路56号', 114.0683, 22.5262],
    ['朔贝出行华强北店', 1, '440304', '深圳市福田区振华路122号', 114.0856, 22.5468],
  ]

export const rentalShops = shopRows.map(([shopName, shopType, countyCode, shopAddress, x, y], index) => ({
  ...{ shopId: `${1001 + index}`, shopName, shopType, shopState: 1, countyCode, shopAddress },
  ...{ shopLongtitude: String(x), shopLatitude: String(y), shopLogo: '/img/motor-scooter.svg' },
  ...{ shopUserPhone: `1380013800${index + 1}`, shopMerchantId: `${2001 + index}` },
}))
export const findShop = (id?: string) => rentalShops.find(shop => shop.shopId === id) ?? refuse('店铺不存在')
export const shopOf = (call: Call) => findShop(call.text('shopId'))

export const BATTERY_TYPES = ['48V20Ah', '60V20Ah', '60V32Ah']

/** Something that a shop rents out. `order` is the one that has it now. */
export interface Device {
  code: string
  shopId: string
  /** Of a battery. */
  batteryType?: string
  order?: string
}

const BIKES = 6
const BATTERIES_OF_A_TYPE = 5
/** Codes hold the shop's number and their own. */
export const bikes: Device[] = rentalShops.flatMap(({ shopId }, shop) =>
  Array.from({ length: BIKES }, (_, at) => ({ code: `880${at + 1}000${shop + 1}`, shopId })),
)
export const batteries: Device[] = rentalShops.flatMap(({ shopId }, shop) =>
  BATTERY_TYPES.flatMap((batteryType, type) =>
    Array.from({ length: BATTERIES_OF_A_TYPE }, (_, at) => ({
      ...{ code: `BT${batteryType.slice(0, 2)}0${type}0${at}0${shop + 1}`, shopId, batteryType },
    })),
  ),
)
const shopWith = (devices: Device[], code: string, missing: string) =>
  findShop((devices.find(device => device.code === code) ?? refuse(missing)).shopId)
const free = (devices: Device[], shopId: string) =>
  devices.filter(device => device.shopId === shopId && !device.order).length

export const shops: TripHandlers = {
  '/merchantShop/selectByShopId': shopOf,
  '/merchantShop/selectShopList'(call) {
    const near = rentalShops.filter(shop => shop.countyCode === call.text('countyCode'))
    // the made-up town is small: from elsewhere one sees all of it
    return near.length ? near : rentalShops
  },
  '/merchantShop/notLeased'(call) {
    const { shopId } = shopOf(call)
    return { bike: free(bikes, shopId), battery: free(batteries, shopId) }
  },
  '/bike/selectShopByCode': call => shopWith(bikes, call.text('id'), '未找到该车辆'),
  '/battery/selShopByBatteryId': call => shopWith(batteries, call.text('batteryId'), '未找到该电池'),
}
