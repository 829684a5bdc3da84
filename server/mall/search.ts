import { type Controller, Fields, paged, refuse, signedIn } from '../core/call.ts'
import { didTask } from '../core/tasks.ts'
import { classes, type Goods, goods, goodsRow, orderGoods, promotion, shops } from './catalogue.ts'
import { meals } from './meals.ts'
import { distance, nearbyShops } from './nearby.ts'

const typeNames = new Map(classes.flatMap(({ name, types }) => types.map(type => [type.id, `${name} ${type.name}`])))

/** Matches texts that contain every word of the term. */
const finder = (term: string) => {
  const words = term.toLowerCase().split(/\s+/)
  return (...texts: (string | undefined)[]) => words.every(word => texts.join(' ').toLowerCase().includes(word))
}

const sells = (term: string) => {
  const found = finder(term)
  return (item: Goods) => found(item.ProductName, typeNames.get(item.typeId) ?? item.ProductDescribe)
}
const goodsFor = (term: string) => [...goods, ...meals].filter(sells(term))

/** Mall shops first, then nearby ones by distance. */
function shopsFor(term: string, longitude = 0, latitude = 0) {
  const found = finder(term)
  const mall = shops.filter(shop => found(shop.ShopName, shop.describe))
  const nearby = nearbyShops.filter(shop => found(shop.ShopName, shop.ShopCategory))
  return [
    ...mall.map(({ ShopId, ShopName, ShopPortraitImageUrl }) => ({
      ShopId,
      ShopName,
      ShopPortraitImageUrl,
      ShopType: 1,
    })),
    ...nearby
      .map(shop => ({ ...shop, ShopType: 2, Distance: distance(longitude, latitude, shop) }))
      .sort((a, b) => a.Distance - b.Distance),
  ]
}

const SORT_FIELDS = ['1', 'Views', 'PurchaseVolume', 'Price']

export const search: Controller = {
  'HomePageAdvert/SearchClassCount': call => [
    { ClassId: 1, CountInt: goodsFor(call.text('keyWord')).length },
    { ClassId: 2, CountInt: shopsFor(call.text('keyWord')).length },
  ],

  'HomePageAdvert/SearchByClassId': call => {
    const wanted = new Fields(Object(call.get('search')))
    const term = wanted.text('keyWord')
    if (wanted.number('classId') === 2) {
      const found = shopsFor(term, wanted.number('shopLongitude'), wanted.number('shopLatitude'))
      const type = wanted.number('shopType')
      return paged(type ? found.filter(shop => shop.ShopType === type) : found, call)
    }
    const type = wanted.text('productTypeId')
    const found = goodsFor(term).filter(item => !type || item.typeId === type)
    const order = SORT_FIELDS.indexOf(call.text('sortField'))
    const { List, TotalCount } = paged(orderGoods(found, order, call.text('sortType') === 'desc'), call)
    return { List: List.map(goodsRow), TotalCount }
  },

  'Product/GetProductTypeList': () =>
    classes.map(({ id, name, types }) => ({
      ProductTypeId: id,
      ProductTypeName: name,
      Children: types.map(type => ({ ProductTypeId: type.id, ProductTypeName: type.name })),
    })),

  'Product/QueryProductList': call => {
    const type = call.text('productTypeId')
    const found = goods.filter(sells(call.text('productName'))).filter(item => !type || item.typeId === type)
    const { List, TotalCount } = paged(orderGoods(found, call.number('productSort'), call.flag('isDesc')), call)
    return { List: List.map(goodsRow), TotalCount }
  },

  'ActivityHotProduct/GetActivityHotProduct': call => {
    const hot = goods.filter(item => promotion(item).PromotionStatus === 1)
    const { List, TotalCount } = paged(orderGoods(hot, 2, true), call)
    const row = (item: Goods) => ({ ...goodsRow(item), productImgList: { ImagePath: item.pictures[0] } })
    return { List: List.map(row), TotalCount }
  },

  'CharmValueRecord/ShoppingMall': signedIn(call => {
    if (!didTask(call.user, '逛商城')) refuse('今日浏览任务已完成，明天再来吧')
  }),
}
