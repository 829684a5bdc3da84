import { type Controller, paged } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import { meals } from '../mall/meals.ts'
import { distance, type NearbyShop, nearbyShop, nearbyShops } from '../mall/nearby.ts'
import { reviewRecord, reviewsOf } from '../mall/reviewModel.ts'

/** Pages of the grid that people choose a kind of shop from: number, name and picture; the last one is switched off. */
const categories = [
  [
    [1, '火锅', 'pot-of-food'],
    [2, '面馆', 'steaming-bowl'],
    [3, '咖啡', 'hot-beverage'],
    [4, '蛋糕甜点', 'shortcake'],
    [5, '烧烤', 'meat-on-bone'],
    [6, '丽人美发', 'scissors'],
    [7, '电影演出', 'clapper-board'],
    [8, '休闲娱乐', 'bowling'],
    [9, '运动健身', 'person-in-lotus-position'],
    [10, '宠物', 'dog-face'],
  ],
  [
    [11, '小吃', 'dumpling'],
    [12, '洗衣家政', 'broom'],
    [13, '汽车服务', 'automobile'],
  ],
].map(page =>
  page.map(([CategoryID, CategoryName, picture]) => ({
    CategoryID,
    CategoryName,
    CategoryPictureUrl: `/img/${picture}.svg`,
    IsEnable: CategoryID === 13 ? 0 : 1,
  })),
)

/** What guests say: of food, and of the rest; the last ones aren't wholly happy. */
const food = [
  '味道很正，食材新鲜，',
  '分量很足，吃得很满足，',
  '朋友推荐来的，果然没失望，',
  '味道不错，就是饭点要等位，',
]
const service = [
  '环境干净，服务很专业，',
  '体验很好，价格也合理，',
  '第二次来了，一如既往地好，',
  '整体满意，就是周末人有点多，',
]
const endings = ['下次还来。', '离地铁也近。', '老板很热情。', '推荐给附近的朋友。', '会带家人再来。']
const isFood = (shop: NearbyShop) => /火锅|面馆|咖啡|蛋糕|烧烤|小吃/.test(shop.ShopCategory)
const guests = [
  '林晓晓',
  '陈师傅',
  '苏念',
  '阿Ken',
  '橙子汽水',
  '周末去哪儿',
  '王小七',
  '福田吃货',
  '追风的人',
  '慢慢走',
]

/** What guests had said of a shop when the services started. Their average is the shop's score. */
function firstReviews(shop: NearbyShop) {
  const number = Number(shop.ShopId.slice(1))
  const texts = isFood(shop) ? food : service
  const { ShopReviews: average } = shop
  return Array.from({ length: (number * 7 + 14) % 24 }, (_, at) => {
    const Score = Math.round(average * (at + 1)) - Math.round(average * at)
    const seed = number + at * 3
    return {
      UserName: guests[seed % guests.length],
      UserPicture: '',
      Score,
      CreationTime: stamp(now() - (at + 0.6) * 2.3 * 86400000),
      ProductComment: texts[Score === 5 ? seed % 3 : 3] + endings[seed % endings.length],
      ImagePath: at % 3 ? [] : shop.pictures.slice(1, 2 + (seed % 3)),
    }
  })
}

const first = new Map(nearbyShops.map(shop => [shop.ShopId, firstReviews(shop)]))

/** The reviews of a shop and of its set meals, the newest first. */
function reviewsOfShop(shopId: string) {
  const ofMeals = meals.filter(({ ShopId }) => ShopId === shopId).flatMap(({ ProductId }) => reviewsOf(ProductId))
  const all = [...ofMeals.map(reviewRecord), ...(first.get(shopId) ?? [])]
  return all.sort((one, other) => other.CreationTime.localeCompare(one.CreationTime))
}

/** Shops around the corner: lists, categories, pictures and reviews. */
export const shops: Controller = {
  'SelectShop/GetShopCategoryTypeList': () => categories,

  'SelectShop/GetShopList': call => {
    const [longitude, latitude] = [call.number('shopLongitude'), call.number('shopLatitude')]
    const [name, category] = [call.text('shopName').toLowerCase(), call.number('categoryId')]
    const categoryName = categories.flat().find(({ CategoryID }) => CategoryID === category)?.CategoryName
    const range = call.number('distanceRange')
    const all = nearbyShops.map(shop => ({ ...shop, Distance: distance(longitude, latitude, shop) }))
    // lists only shops of the same city, or all of them where there are none
    const around = all.filter(shop => shop.Distance < 90)
    const rows = (around.length ? around : all)
      .filter(shop => `${shop.ShopName} ${shop.ShopCategory}`.toLowerCase().includes(name))
      .filter(shop => !category || shop.ShopCategory === categoryName)
      .filter(shop => !call.flag('isRecommended') || shop.ShopReviews >= 4.7)
      .filter(shop => !range || shop.Distance <= range)
      .sort((one, other) => one.Distance - other.Distance)
    return paged(rows, call)
  },

  'SelectShop/QueryShopPictureList': call =>
    (nearbyShop(call.text('shopId'))?.pictures ?? []).map(PictureUrl => ({ PictureUrl })),

  'ProductReviews/GetShopReviewsList': call => paged(reviewsOfShop(call.text('shopId')), call),
}
