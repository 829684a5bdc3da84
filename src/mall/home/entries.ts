import { MOVIE_ENTRY_URL } from '@/shell/settings'
import banner from './banner.svg'

/** A banner, an entry or a block of the home tab, as the server describes it. */
export interface AdvertRecord {
  Title: string
  ImagePath?: string
  /** An icon in place of the picture. */
  icon?: string
  /** A page path, a web address or one of a few words that stand for a service. */
  Url: string
  /** Asks `Message` before it opens. */
  IsMessageBox?: boolean
  Message?: string
  /** Of an activity block: 1 flash sale, 2 newcomers, 3 draw, 4 special prices. */
  BSort?: number
}

const PER_PAGE = 10

/** The entries in pages of ten, as the grid shows and storage keeps them. */
export function entryPages(entries: AdvertRecord[]) {
  const pages: AdvertRecord[][] = []
  for (let from = 0; from < entries.length; from += PER_PAGE) pages.push(entries.slice(from, from + PER_PAGE))
  return pages
}

const entry = (Title: string, Url: string, icon: string): AdvertRecord => ({ Title, Url, icon })

/** What the grid shows until the server has named its entries. */
export const builtInEntries = [
  entry('新版出行', '/trip/pages/index/index', 'i-mingcute-scooter-fill'),
  entry('商城', '/navPage/livePage/goodsList', 'i-mingcute-shopping-bag-1-fill'),
  entry('口碑店', '/navPage/playPage/libertinism', 'i-mingcute-store-2-fill'),
  entry('生活缴费', '/communityPage/lifepay/lifepayhome', 'i-mingcute-flash-fill'),
  entry('话费充值', '/shopPage/thirdparty/telcharge', 'i-mingcute-cellphone-fill'),
  entry('领券中心', '/navPage/localityPage/getCoupons', 'i-mingcute-coupon-fill'),
  entry('加油卡', '/shopPage/thirdparty/refuel', 'i-mingcute-gas-station-fill'),
  entry('M力值', '/navPage/present/task', 'i-mingcute-diamond-fill'),
  entry('电影票', MOVIE_ENTRY_URL, 'i-mingcute-movie-fill'),
  entry('飞机票', '/navPage/ticket/index', 'i-mingcute-airplane-fill'),
]

/** Fills the place of the banners, so that the first screen of a first start is whole without the server. */
export const builtInBanners: AdvertRecord[] = [
  { Title: '朔贝乐', Url: '/navPage/livePage/goodsList', ImagePath: banner },
]
