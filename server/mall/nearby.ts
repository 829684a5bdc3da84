import type { Goods } from './catalogue.ts'

/** A shop that people walk to; it sells packages. */
export interface NearbyShop {
  ShopId: string
  ShopName: string
  ShopPortraitImageUrl: string
  ShopCategory: string
  /** Average score, 0 to 5. */
  ShopReviews: number
  /** What one person spends there, in yuan. */
  Consumption: number
  ShopAddress: string
  ShopLongitude: number
  ShopLatitude: number
}

const img = (name: string) => `/img/${name}.svg`

/** name | picture | category | score | spend | place | address | packages with their price and picture */
const rows = `
老街重庆火锅|pot-of-food+hot-pepper+leafy-green|火锅|4.8|86|114.0579,22.5433|福田区福华路88号|双人鸳鸯火锅套餐 8荤8素含锅底蘸料:168:pot-of-food+cut-of-meat+leafy-green/四人欢聚火锅套餐 毛肚肥牛畅享 送饮料:298:pot-of-food+shrimp+mushroom+beer-mug
小满牛肉面馆|steaming-bowl+cut-of-meat+chopsticks|面馆|4.5|22|114.0642,22.5391|福田区民田路12号|招牌牛肉面单人餐 大块牛肉配卤蛋:25.8:steaming-bowl+egg+herb/双人拼面套餐 两碗牛肉面加两份小菜:49.9:steaming-bowl+cucumber+chopsticks
阿婆蒸汽小笼|dumpling+chopsticks+ginger-root|小吃|4.6|18|114.0531,22.5487|福田区莲花路36号|蟹粉小笼两笼 现包现蒸 配姜丝香醋:39.9:dumpling+crab+ginger-root
豆蔻手冲咖啡|hot-beverage+croissant+beans|咖啡|4.96|32|114.0691,22.5462|福田区益田路5033号|手冲咖啡双杯 当日烘焙单品豆任选:52:hot-beverage+beans+cookie/咖啡配可颂早餐 周一至周日通用:29.9:croissant+hot-beverage+butter
云朵烘焙工坊|shortcake+strawberry+cupcake|蛋糕甜点|4.7|45|114.0487,22.5368|福田区新洲路15号|六寸草莓奶油蛋糕 动物奶油 现做现取:128:birthday-cake+strawberry+candle/下午茶双人甜点 两款甜点配两杯红茶:69:cupcake+teacup-without-handle+cookie
剪刻理发店|scissors+mirror+barber-pole|丽人美发|4.4|68|114.0725,22.5417|福田区福民路101号|洗剪吹单人 资深发型师 男女通用:58:scissors+lotion-bottle+barber-pole
光影巨幕影城|clapper-board+popcorn+admission-tickets|电影演出|4.9|49|114.0608,22.5512|福田区深南大道2005号|双人观影爆米花套餐 含两张电影票:99:popcorn+admission-tickets+cup-with-straw
欢乐保龄球馆|bowling+trophy+socks|休闲娱乐|5|75|114.0802,22.5359|罗湖区红荔路9号|两小时畅打双人 含球鞋租用与饮料:138:bowling+cup-with-straw+socks
`
  .trim()
  .split('\n')
  .map(row => row.split('|'))

export const nearbyShops = rows.map(([name, picture, category, score, spend, place, address], index): NearbyShop => {
  const [ShopLongitude, ShopLatitude] = place.split(',').map(Number)
  return {
    ShopId: `n${index + 1}`,
    ShopName: name,
    ShopPortraitImageUrl: img(picture),
    ShopCategory: category,
    ShopReviews: Number(score),
    Consumption: Number(spend),
    ShopAddress: address,
    ShopLongitude,
    ShopLatitude,
  }
})

/** Set meals and services of the shops nearby. They are no goods of the mall: none has a class or is sent. */
export const packages = rows.flatMap(([, , category, , , , , list], shop) =>
  list.split('/').map((entry, at): Goods => {
    const [ProductName, price, picture] = entry.split(':')
    const ProductId = `k${shop + 1}-${at + 1}`
    const MemberPrice = Number(price)
    return {
      ProductId,
      ShopId: nearbyShops[shop].ShopId,
      typeId: '',
      ProductName,
      ProductDescribe: category,
      ProductDetails: '',
      pictures: [img(picture)],
      activity: 0,
      slot: 0,
      PurchaseNumber: 1,
      MaxBuyCount: 50,
      views: 600 + shop * 310 + at * 45,
      sold: 90 + shop * 57 + at * 21,
      specs: [
        {
          ProductSpecsId: `${ProductId}-1`,
          ...{ Colour: '', Size: '', PreSaleTime: '' },
          ...{ Price: Math.round(MemberPrice * 1.25), MemberPrice, ActivityPrice: 0 },
          ...{ StockAmount: 200, ActivityStockAmount: 0 },
        },
      ],
    }
  }),
)

/** Kilometres between two places on the earth. */
export function distance(longitude: number, latitude: number, shop: NearbyShop) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const [one, other] = [radians(latitude), radians(shop.ShopLatitude)]
  const half = (from: number, to: number) => Math.sin((to - from) / 2) ** 2
  const share =
    half(one, other) + Math.cos(one) * Math.cos(other) * half(radians(longitude), radians(shop.ShopLongitude))
  return 12742 * Math.asin(Math.sqrt(share))
}
