import { describe, expect, it, vi } from 'vitest'
import { readCode, readRecommender, readShop } from './code'

const pages = ['pages/goodsDetail/goodsDetail', 'navPage/localityPage/shopDetails', 'trip/pages/index/index']
vi.mock('@/shell/page/navigation', () => ({
  findRow: async (address: string) => pages.includes(address.split('?')[0].replace(/^\/+/, '')),
}))

describe('a scanned text', () => {
  it.each([
    ['https://a.cn/r?userId=7&shopId=5', 'rentalShop', 'https://a.cn/r?userId=7&shopId=5'],
    ['https://a.cn/r?shopId=5&charger=9', 'rentalShop', 'https://a.cn/r?shopId=5&charger=9'],
    ['https://a.cn/r?ShopId=5&CouponId=9', 'nothing', ''],
    ['https://a.cn/r?charger=10086', 'chargingPile', '10086'],
    ['https://a.cn/r?zvqid=88010001', 'bike', '88010001'],
    ['https://a.cn/r?vuid=3', 'group', '3'],
    ['vuid=123', 'group', '123'],
    ['bms=1234', 'device', ''],
    ['aLease12', 'device', ''],
    ['https://a.cn/r?bms=BT001', 'battery', 'BT001'],
    ['https://a.cn/r?bms=', 'battery', ''],
    ['https://a.cn/Lease/1', 'powerBank', ''],
    ['6901234567892', 'unknown', ''],
    ['https://a.cn/r?charger=10086&from=1', 'chargingPile', '10086'],
    // a page of ours is one by its path, on whatever host
    [
      'https://a.cn/#/pages/goodsDetail/goodsDetail?productId=p1',
      'page',
      '/pages/goodsDetail/goodsDetail?productId=p1',
    ],
    [
      'https://app.cn/#/navPage/localityPage/shopDetails?shopId=12&fromShare=1',
      'page',
      '/navPage/localityPage/shopDetails?shopId=12&fromShare=1',
    ],
    ['https://app.cn/#/rent?shopId=12&from=1', 'rentalShop', 'https://app.cn/#/rent?shopId=12&from=1'],
    // a rental page is there for its shop, or for the code that it has been given
    [
      'https://app.cn/#/trip/pages/index/index?userId=7&shopId=12',
      'rentalShop',
      'https://app.cn/#/trip/pages/index/index?userId=7&shopId=12',
    ],
    ['https://app.cn/#/trip/pages/index/index?q=r%3FshopId%3D12', 'page', '/trip/pages/index/index?q=r%3FshopId%3D12'],
  ])('%s is a %s', async (text, kind, value) => expect(await readCode(text)).toEqual({ kind, value }))

  it('is what somebody looks for, whatever else it holds', async () => {
    const text = 'https://app.cn/#/navPage/localityPage/shopDetails?shopId=12&charger=10086'
    expect(await readCode(text, 'chargingPile')).toEqual({ kind: 'chargingPile', value: '10086' })
  })

  it.each([
    ['r?userId=7&x=1&shopId=5', { shopId: '5', merchantId: '7' }],
    ['r?shopId=5&userId=7', { shopId: '5', merchantId: '' }],
    ['r?userId=7&shopId=', { shopId: '', merchantId: '7' }],
    ['r?shopId', { shopId: '', merchantId: '' }],
  ])('%s names shop and salesman', (text, shop) => expect(readShop(text)).toEqual(shop))

  it('invites to the recommenders whatever else it holds', () => {
    expect(readRecommender('https://a.cn/#/navPage/partner/dredge?shopId=1&PUserID=100001')).toBe('100001')
    expect(readRecommender('https://a.cn/#/navPage/partner/partner')).toBeUndefined()
  })
})
