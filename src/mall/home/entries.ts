import type { Component } from 'vue'
import AirplaneFill from '~icons/mingcute/airplane-fill'
import CellphoneFill from '~icons/mingcute/cellphone-fill'
import CouponFill from '~icons/mingcute/coupon-fill'
import DiamondFill from '~icons/mingcute/diamond-fill'
import FlashFill from '~icons/mingcute/flash-fill'
import GasStationFill from '~icons/mingcute/gas-station-fill'
import MovieFill from '~icons/mingcute/movie-fill'
import ScooterFill from '~icons/mingcute/scooter-fill'
import ShoppingBag1Fill from '~icons/mingcute/shopping-bag-1-fill'
import Store2Fill from '~icons/mingcute/store-2-fill'
import { flag, number, type Read, record, text } from '@/shell/api/record'
import { MOVIE_ENTRY_URL } from '@/shell/settings'
import banner from './banner.svg'

/** A banner, an entry or a block of the home tab. */
export const AdvertRecord = record({
  Title: text,
  ImagePath: text,
  /** A page path, a web address or the name of a service. */
  Url: text,
  /** The user has to confirm `Message` before it opens. */
  IsMessageBox: flag,
  Message: text,
  /** Of an activity block: 1 flash sale, 2 newcomers, 3 draw, 4 special prices. */
  BSort: number,
})
/** The built-in entries have an icon in place of the picture. */
export type AdvertRecord = Read<typeof AdvertRecord> & { icon?: Component }

const PER_PAGE = 10

/** The entries in pages of ten, as the grid shows and storage keeps them. */
export function entryPages(entries: AdvertRecord[]) {
  const pages: AdvertRecord[][] = []
  for (let from = 0; from < entries.length; from += PER_PAGE) pages.push(entries.slice(from, from + PER_PAGE))
  return pages
}

const entry = (Title: string, Url: string, icon: Component) => ({ ...AdvertRecord({ Title, Url })!, icon })

/** The grid shows these until the server has sent its own. */
export const builtInEntries = [
  entry('新版出行', '/trip/pages/index/index', ScooterFill),
  entry('商城', '/navPage/livePage/goodsList', ShoppingBag1Fill),
  entry('口碑店', '/navPage/playPage/libertinism', Store2Fill),
  entry('生活缴费', '/communityPage/lifepay/lifepayhome', FlashFill),
  entry('话费充值', '/shopPage/thirdparty/telcharge', CellphoneFill),
  entry('领券中心', '/navPage/localityPage/getCoupons', CouponFill),
  entry('加油卡', '/shopPage/thirdparty/refuel', GasStationFill),
  entry('M力值', '/navPage/present/task', DiamondFill),
  entry('电影票', MOVIE_ENTRY_URL, MovieFill),
  entry('飞机票', '/navPage/ticket/index', AirplaneFill),
]

/** Stands in for the banners on a first start without a server. */
export const builtInBanners = [
  AdvertRecord({ Title: '朔贝乐', Url: '/navPage/livePage/goodsList', ImagePath: banner })!,
]
