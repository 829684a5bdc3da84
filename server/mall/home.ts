/*
 * Supplies the home page: its groups of adverts, the service entries, the product types with their
 * goods, and the page for rides. It also pays the gift for new users and binds a user to a
 * recommender, both remembered per user in memory. The adverts are built anew for each request,
 * because some entries need the origin of the call in their address.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import { yuan } from '../../src/shell/text/money.ts'
import { accounts, perUser } from '../core/accounts.ts'
import { type Controller, refuse, signedIn } from '../core/call.ts'
import { drawIcon } from '../core/pictures.ts'
import { move } from '../core/wallet.ts'
import { classes, type Goods, goods, goodsRow } from './catalogue.ts'
import { partnerPage } from './partnerPage.ts'
import { posterRoutes, posters } from './posters.ts'

/**
 * Only for names that posters knows; advert sends the others to the plain icon path.
 */
const poster = (name: string) => `/img/advert/${name}.svg`
/**
 * The extras come after the defaults and before ImagePath, so they can replace IsMessageBox or
 * Message but not the picture.
 */
const advert = (Title: string, picture: string, Url: string, more = {}) => ({
  Title,
  Url,
  IsMessageBox: false,
  Message: '',
  ...more,
  ImagePath: picture in posters ? poster(picture) : `/img/${picture}.svg`,
})

/** The entries of all services: title, icon, address and more. */
const services = (origin: string): [string, string, string, object?][] => [
  ['商城', 'shopping-bag-1', '/navPage/livePage/goodsList'],
  ['附近好店', 'store-2', '/navPage/localityPage/index'],
  ['出行租车', 'scooter', '/trip/pages/index/index'],
  ['充电桩', 'charging-pile', '/trip/subPackages/map_charging_pile/map_charging_pile'],
  ['生活缴费', 'flash', '/communityPage/lifepay/lifepayhome'],
  ['话费充值', 'cellphone', '/shopPage/thirdparty/telcharge'],
  ['加油卡', 'gas-station', '/shopPage/thirdparty/refuel'],
  ['飞机票', 'airplane', '/navPage/ticket/index'],
  ['打车', 'car', '/navPage/taking/taking'],
  ['电影票', 'movie', `${origin}/services/movies`],
  ['领券中心', 'coupon', '/navPage/localityPage/getCoupons'],
  ['口碑店', 'thumb-up-2', '/navPage/playPage/libertinism'],
  ['M力值', 'diamond', '/navPage/present/task'],
  ['朔贝打车', 'car-3', 'taking'],
  ['京东返佣', 'package', '/navPage/JD/index'],
  ['充电宝', 'battery-charging', 'powerBank', { IsMessageBox: true, Message: '即将打开充电宝微信小程序' }],
  ['出行官网', 'globe', '/navPage/H5_trip/webView'],
  ['新人礼包', 'gift', '/shopPage/homechildren/newgiftbag'],
]
/**
 * Pairs for the two colour arguments of drawIcon. An entry picks its pair by index % 5, so entry 7
 * gets pair 2; that 5 has to change together with the length of this list.
 */
const colors = [
  ['#f0483a', '#ffe9e6'],
  ['#f08a1c', '#fff1dc'],
  ['#22a35a', '#e3f6ea'],
  ['#2f7bea', '#e5f0ff'],
  ['#7a55e0', '#f0eaff'],
]
/** The icons are part of the response, which is cheaper than a request for each. */
const entry = ([Title, icon, Url, more]: [string, string, string, object?], index: number) => ({
  Title,
  Url,
  IsMessageBox: false,
  Message: '',
  ...more,
  ImagePath: `data:image/svg+xml,${encodeURIComponent(drawIcon(`${icon}-fill`, colors[index % 5][0], colors[index % 5][1]))}`,
})

/**
 * The position matters: GetAdvertList numbers the groups from 1 as ASort, so the services are
 * group 2, and a group put in between moves all later numbers.
 */
const groups = (origin: string) => [
  [
    advert('品质好物节', 'festival', '/navPage/livePage/goodsList'),
    advert('绿色出行月', 'riding', '/trip/pages/index/index'),
    advert('朔贝会员日', 'member', '/shopPage/order/membercard'),
  ],
  services(origin).map(entry),
  [advert('朔贝乐全新上线，一个应用逛遍全城', 'party-popper', '')],
  [
    advert('天天特价', 'special', '/navPage/localityPage/specialOffer', { BSort: 4 }),
    advert('限时抢购', 'flash', '/navPage/localityPage/rushtime', { BSort: 1 }),
  ],
  [advert('大牌精选', 'brand', '/shopPage/homechildren/faddish')],
]

/** The goods of the first type: the best sellers of all classes, activities first. */
const choice = () =>
  [...goods].sort((a, b) => Number(!!b.activity) - Number(!!a.activity) || b.sold - a.sold).slice(0, 20)
/**
 * The hyphen keeps types apart that begin alike: type 1 takes 1-3 but not 12-3.
 */
const ofType = (type: string) => (item: Goods) => item.typeId.startsWith(`${type}-`)

/**
 * The same number is shown through yuan and paid through move, so the two can't differ.
 */
const GIFT = 880
const hasGift = perUser(() => ({ received: false }))

const BIND_DAYS = 30
/** The recommender who earns from a user's purchases, for some days after the user has scanned his code. */
const recommender = perUser(() => ({ id: 0, until: 0 }))

export const home: Controller = {
  'HomePageAdvert/GetAdvertList': call =>
    groups(call.origin).map((AdvertInfoList, index) => ({ ASort: index + 1, AdvertInfoList })),
  'HomePageAdvert/GetProductTypeList': () =>
    [{ id: 'choice', name: '精选' }, ...classes].map(({ id, name }) => ({ ProductTypeId: id, ProductTypeName: name })),
  'HomePageAdvert/GetAdvertProductList'(call) {
    // The type choice isn't one of the catalogue's classes. GetProductTypeList puts it in front of
    // them, and it has to be caught here, since ofType would look for ids that begin with it.
    const type = call.text('productTypeId')
    return (type === 'choice' ? choice() : goods.filter(ofType(type))).map(goodsRow)
  },
  'CommonActivity/GetActivityEntranceImg': () => poster('activity'),

  'Promotion/GetPromotionActivity': () => ({ IsOpen: true, PromotionActivityId: 'flash' }),
  // true means closed
  'SpecialArea/GetSpecialAreaActivity': () => ({ IsEnable: false, SpecialAreaId: 'special' }),

  'Movies/GetMoviesUrl': signedIn(({ origin }) => ({ MoviesUrl: `${origin}/services/movies` })),
  'RIDirivu/GetPersonalCarUrl': signedIn(({ origin }) => ({ PersonalCarUrl: `${origin}/services/rides` })),

  'User/IsReceiveNewUserGift': signedIn(({ user }) => ({
    IsReceiveNewUserGift: hasGift(user).received,
    Amount: yuan(GIFT),
  })),
  'User/ReceiveNewUserGift': signedIn(({ user }) => {
    if (hasGift(user).received) refuse('您已经领取过该礼包了')
    // Set before the money moves, so that a repeated call stops at the check above.
    hasGift(user).received = true
    move(user, GIFT, '新人礼包')
  }),

  'PartnerBindTime/AddPartnerBindTimeRelation': signedIn(call => {
    const id = call.number('pUserID')
    const own = recommender(call.user)
    if (id === call.user.UserId) refuse('不能绑定自己')
    if (!accounts.some(account => account.UserId === id)) refuse('推荐官不存在')
    // Far below 0 for a user who has never been bound, because until starts at 0; such a user
    // passes the next check.
    const left = own.until - Date.now()
    // Another recommender has to wait until the present binding ends. The days left are rounded
    // up: 36 hours are 1.5 days and show as 2.
    if (own.id !== id && left > 0)
      return { status: false, UserName: call.user.UserName, BindDay: Math.ceil(left / 86400000) }
    // Changes the object that perUser keeps. Scanning the same recommender again starts the term
    // anew and adds nothing to it: with 20 days left it becomes 30, not 50.
    Object.assign(own, { id, until: Date.now() + BIND_DAYS * 86400000 })
    return { status: true, UserName: '', BindDay: BIND_DAYS }
  }),
}

export const homeRoutes = new Hono().route('/', posterRoutes)
// The path has to match the one that RIDirivu/GetPersonalCarUrl returns.
homeRoutes.get('/services/rides', context =>
  context.html(
    partnerPage(
      '打车',
      '#2f7bea',
      html`<section>
        <h2>附近有 6 辆车</h2>
        <p>这里是合作方的网页，在此选择目的地并叫车。</p>
      </section>`,
    ),
  ),
)
