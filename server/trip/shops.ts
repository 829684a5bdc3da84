import { type Call, paged, refuse } from '../core/call.ts'
import type { TripController } from './controller.ts'

/** `shopState`: whether batteries are swapped there. Where they aren't, no swaps are sold either. */
const SWAPS = 1
const NO_SWAPS = 2

export const rentalShops = [
  {
    shopId: '1001',
    shopMerchantId: '2001',
    shopName: '朔贝出行国贸店',
    shopType: 1,
    shopState: SWAPS,
    countyCode: '440303',
    shopAddress: '深圳市罗湖区人民南路3005号',
    shopLongtitude: '114.1199',
    shopLatitude: '22.5411',
    shopLogo: '/img/motor-scooter.svg',
    shopUserPhone: '13800138001',
  },
  {
    shopId: '1002',
    shopMerchantId: '2002',
    shopName: '朔贝出行会展店',
    shopType: 1,
    shopState: SWAPS,
    countyCode: '440304',
    shopAddress: '深圳市福田区福华三路118号',
    shopLongtitude: '114.0601',
    shopLatitude: '22.5327',
    shopLogo: '/img/convenience-store.svg',
    shopUserPhone: '13800138002',
  },
  {
    shopId: '1003',
    shopMerchantId: '2003',
    shopName: '骑士之家科技园店',
    shopType: 3,
    shopState: NO_SWAPS,
    countyCode: '440305',
    shopAddress: '深圳市南山区科苑路15号',
    shopLongtitude: '113.9446',
    shopLatitude: '22.5405',
    shopLogo: '/img/kick-scooter.svg',
    shopUserPhone: '13800138003',
  },
  {
    shopId: '1004',
    shopMerchantId: '2004',
    shopName: '小蓝换电福民店',
    shopType: 2,
    shopState: SWAPS,
    countyCode: '440304',
    shopAddress: '深圳市福田区福民路56号',
    shopLongtitude: '114.0683',
    shopLatitude: '22.5262',
    shopLogo: '/img/battery.svg',
    shopUserPhone: '13800138004',
  },
  {
    shopId: '1005',
    shopMerchantId: '2005',
    shopName: '朔贝出行华强北店',
    shopType: 1,
    shopState: SWAPS,
    countyCode: '440304',
    shopAddress: '深圳市福田区振华路122号',
    shopLongtitude: '114.0856',
    shopLatitude: '22.5468',
    shopLogo: '/img/department-store.svg',
    shopUserPhone: '13800138005',
  },
].map(shop => ({ ...shop, typeName: '电动车与电池租赁' }))
export const findShop = (id?: string) => rentalShops.find(shop => shop.shopId === id) ?? refuse('店铺不存在')
export const shopOf = (call: Call) => findShop(call.text('shopId'))

export const BATTERY_TYPES = ['48V20Ah', '60V20Ah', '60V32Ah']

/** A device that a shop rents out. `order` is the id of the order that has it now. */
export interface Device {
  code: string
  shopId: string
  /** Of a battery. */
  batteryType?: string
  order?: string
  /** Of a battery in a swap cabinet: the cabinet and its door. */
  door?: string
}

export const bikes: Device[] = []
export const batteries: Device[] = []

/** Adds e-bikes, or batteries of a type, to a shop. */
function deliver(count: number, shopId: string, batteryType?: string) {
  const devices = batteryType ? batteries : bikes
  const kind = batteryType ? `BT${batteryType.slice(0, 2)}0${BATTERY_TYPES.indexOf(batteryType)}` : '88'
  for (let at = batteryType ? 0 : 1; count; at++) {
    const code = `${kind}${String(at).padStart(2, '0')}${batteryType ? '0' : '000'}${shopId.slice(-1)}`
    if (devices.some(device => device.code === code)) continue
    devices.push({ code, shopId, batteryType })
    count--
  }
}
for (const { shopId } of rentalShops) {
  deliver(6, shopId)
  for (const type of BATTERY_TYPES) deliver(5, shopId, type)
}

const shopWith = (devices: Device[], code: string, missing: string) =>
  findShop((devices.find(device => device.code === code) ?? refuse(missing)).shopId)
/** The devices that a shop can hand out. */
export const freeDevices = (devices: Device[], shopId: string) =>
  devices.filter(device => device.shopId === shopId && !device.order && !device.door)

/** Adds devices when a shop has nearly run out of a kind. */
export function restock({ shopId, batteryType }: Device) {
  const left = freeDevices(batteryType ? batteries : bikes, shopId).filter(other => other.batteryType === batteryType)
  if (left.length < 3) deliver(3, shopId, batteryType)
}

/** Where batteries are swapped, beside a shop: its number, its shop, its name, and how far it stands from the door. */
export const cabinets = [
  ['C1001', '1001', '国贸地铁口换电柜', 0.0042, 0.0018],
  ['C1002', '1002', '会展中心换电柜', -0.0026, 0.0031],
  ['C1003', '1002', '购物公园换电柜', 0.0061, -0.0047],
  ['C1004', '1004', '福民新村换电柜', 0.0011, 0.0009],
  ['C1005', '1005', '华强北换电柜', -0.0035, -0.0022],
] as const
/** Where batteries are charged, likewise. */
export const piles = [
  ['CD0755018', '1002', '福华路充电桩', -0.0061, 0.0103],
  ['CD0755023', '1005', '街心公园充电桩', -0.0176, 0.0012],
  ['CD0755031', '1002', '科创中心充电桩', -0.0091, -0.0017],
  ['CD0755046', '1004', '福民路充电桩', 0.0007, 0.0068],
  ['CD0755052', '1002', '会展南充电桩', 0.0019, -0.0097],
] as const
const CABINET = 2
const PILE = 3
/** In degrees, about fifty kilometres. */
const FAR = 0.5

/** When the phone is far from the sample city, all devices are moved to its location. */
function devicesAround(type: number, longitude: number, latitude: number) {
  const middle = { x: 114.06, y: 22.535 }
  const isFar = Math.abs(longitude - middle.x) > FAR || Math.abs(latitude - middle.y) > FAR
  const [right, up] = isFar ? [longitude - middle.x, latitude - middle.y] : [0, 0]
  const devices = type === CABINET ? cabinets : type === PILE ? piles : []
  return devices.map(([deviceId, shopId, deviceName, x, y]) => {
    const { shopLongtitude, shopLatitude } = findShop(shopId)
    const [lng, lat] = [Number(shopLongtitude) + x + right, Number(shopLatitude) + y + up]
    return { deviceId, deviceName, shopId, lng: lng.toFixed(6), lat: lat.toFixed(6) }
  })
}

/** Vouchers that a shop sells to riders who scan its code there. Amounts are in yuan. */
const vouchers: Record<string, object[]> = {
  1001: [
    {
      name: '新春骑行代金券',
      originalPrice: 120,
      currentPrice: 100,
      expiration: '2027-12-31',
      instructions: '仅限本店租车或租电池使用，购买后直接更新到余额。',
    },
    {
      name: '换电代金券',
      originalPrice: 55,
      currentPrice: 50,
      expiration: '2027-12-31',
      instructions: '仅限本店使用，不可提现。',
    },
  ],
}

export const shops: TripController = {
  '/MemberCoupon/selectMemberCouponByMerchantId'(call) {
    const { List: list, TotalCount: total } = paged(vouchers[shopOf(call).shopId] ?? [], call)
    return { list, total }
  },
  '/merchantShop/selectByShopId': shopOf,
  '/merchantShop/selectShopList'(call) {
    // the local map service names one district all over a city, which stands for the city
    const shopsIn = (city: string) => rentalShops.filter(({ countyCode }) => countyCode.slice(0, 4) === city)
    const near = shopsIn(call.text('countyCode').slice(0, 4))
    // where there is no sample data, those of Shenzhen are listed
    return near.length ? near : shopsIn('4403')
  },
  '/merchantShop/notLeased'(call) {
    const { shopId } = shopOf(call)
    return { bike: freeDevices(bikes, shopId).length, battery: freeDevices(batteries, shopId).length }
  },
  // franchises only rent, they offer no devices to own
  '/merchantShop/availableEquipment'(call) {
    const { shopType } = shopOf(call)
    return { bike: shopType === 3 ? [] : [{ name: '电动车' }], battery: shopType === 1 ? [{ name: '电池' }] : [] }
  },
  '/device/getDeviceList': call => devicesAround(call.number('type'), call.number('lng'), call.number('lat')),
  '/bike/selectShopByCode': call => shopWith(bikes, call.text('id'), '未找到该车辆'),
  '/battery/selShopByBatteryId': call => shopWith(batteries, call.text('batteryId'), '未找到该电池'),
}
