import { refuse } from '../core/call.ts'
import { type Goods, goods } from './catalogue.ts'
import { nearbyShops } from './nearby.ts'

/** A set meal, or another package of a nearby shop. It has no class and isn't sent. */
interface Meal extends Goods {
  /** A short summary. */
  label: string
  items: { ProductDetailsName: string; Quantity: number; Price: number }[]
  /** The conditions of use, or ''. */
  rule: string
}

/**
 * Number of the shop | name | description | member price | parts with price and quantity, 1 by default | emojis of its
 * picture, instead of one of the shop's. A "!" before the name marks it as sold out.
 */
const rows = `
1|双人鸳鸯火锅套餐|鸳鸯锅底+6荤8素+酸梅汤2杯|168|鸳鸯锅底 48,精品肥牛 39 2,手打虾滑 36,时蔬拼盘 28 2,酸梅汤 9 2,秘制蘸料 10 2|pot-of-food+shrimp+mushroom
1|四人欢聚火锅套餐|牛油锅底+10荤12素+饮料畅饮|298|牛油锅底 68,鲜切牛肉 49 3,鲜毛肚 58,手打虾滑 36 2,时蔬拼盘 25 3,饮料畅饮 12 4|shallow-pan-of-food+cut-of-meat+leafy-green
1|!招牌鲜毛肚单点|当日现切，限堂食|39.9|鲜毛肚 58|cut-of-meat+hot-pepper
2|招牌牛肉面单人餐|大块牛肉面+卤蛋|25.8|招牌牛肉面 28,卤蛋 4|steaming-bowl+egg+herb
2|双人拼面套餐|两碗牛肉面+两份小菜|49.9|招牌牛肉面 28 2,凉拌黄瓜 8 2|steaming-bowl+cucumber+chopsticks
3|蟹粉小笼两笼|现包现蒸，配姜丝香醋|39.9|蟹粉小笼 26 2|dumpling+crab+ginger-root
4|手冲咖啡双杯|当日烘焙单品豆任选|52|单品手冲咖啡 38 2|hot-beverage+beans+cookie
4|咖啡配可颂早餐|美式或拿铁+黄油可颂|29.9|美式或拿铁 26,黄油可颂 16|croissant+hot-beverage+butter
5|六寸草莓奶油蛋糕|动物奶油，现做现取|128|六寸草莓奶油蛋糕 168|birthday-cake+strawberry+candle
5|下午茶双人甜点|两款甜点+两杯红茶|69|当日甜点 32 2,锡兰红茶 18 2|cupcake+teacup-without-handle+cookie
6|洗剪吹单人|资深发型师，男女通用|58|洗剪吹 88
7|双人观影爆米花套餐|两张电影票+大桶爆米花|99|2D/3D电影票 49 2,大桶爆米花 28,可乐 12 2|popcorn+admission-tickets+cup-with-straw
8|两小时畅打双人|球道两小时+球鞋租用+饮料|138|球道畅打两小时 128,球鞋租用 10 2,饮料 12 2
9|夜宵烤串双人餐|羊肉串20串+烤生蚝+啤酒|118|羊肉串 4 20,烤生蚝 12 4,冰啤酒 12 2
10|私教体验课一节|60分钟一对一+体测|99|私教课 198,体成分测试 30
10|周卡七天通练|不限次数，含团课|68|健身周卡 128
11|小型犬洗护套餐|洗澡+吹干+剪指甲|78|洗澡吹干 88,剪指甲 15,清洁耳道 15
11|大型犬洗护套餐|25公斤以上，全程约两小时|168|洗澡吹干 178,剪指甲 15,清洁耳道 15
12|海鲜锅物双人餐|花蟹+鲜虾+生蚝+海鲜粥底|238|海鲜粥底 38,花蟹 88,鲜虾 68,生蚝 12 6,时蔬拼盘 28 2
13|重庆小面单人餐|豌杂小面+冰粉|19.9|豌杂小面 18,红糖冰粉 8
14|白日拿铁两杯|冷热可选，可分次使用|39.9|拿铁 28 2
15|双球冰淇淋两份|十二种口味任选|36|双球冰淇淋 26 2
16|重庆烤鱼双人餐|清江鱼+四样配菜+米饭|109|麻辣烤鱼 118,配菜 8 4,米饭 3 2
17|单色美甲|含修形护理，百色任选|88|单色美甲 138,手部护理 40
17|美甲美睫组合|单色美甲+自然款美睫|188|单色美甲 138,自然款美睫 168
18|周末话剧单人票|当场选座，提前半小时入场|99|话剧票 120
19|一百枚游戏币|当天未用完可存币|59|游戏币 1 100
20|流瑜伽单次课|75分钟小班，含瑜伽垫|59|流瑜伽课 95
21|撸猫两小时|含饮品一杯和猫零食一份|49.9|入场两小时 58,饮品 22,猫零食 10
22|鲜虾肠粉早餐|鲜虾肠粉+豆浆|15.9|鲜虾肠粉 16,豆浆 5
23|牛油火锅双人餐|牛油锅底+5荤6素|139|牛油锅底 58,鲜切牛肉 45 2,时蔬拼盘 25 2,蘸料 6 2
24|兰州拉面双人餐|两碗拉面+一份手抓羊肉|69|牛肉拉面 22 2,手抓羊肉 58
25|一周面包早餐卡|任选面包加牛奶，共五次|79|早餐一份 21 5
26|羽毛球场一小时|任选非黄金时段|35|场地一小时 60
27|四人密室主题|任选一个主题，约90分钟|428|密室单人票 138 4
28|煎饼果子两套|加蛋加脆饼|15|煎饼果子 10 2
29|剪发染发套餐|总监设计，进口染膏|298|剪发 158,染发 320
30|双人车位观影票|一车两人，含爆米花|118|车位票 136,爆米花 25
31|鲜虾云吞面双人餐|两碗云吞面+一碟菜心|52|鲜虾云吞面 26 2,白灼菜心 18
32|江边烧烤三人餐|烤生蚝一打+烤串+啤酒|188|蒜蓉烤生蚝 9 12,牛肉串 5 20,冰啤酒 12 3
33|港式奶茶配蛋挞|奶茶+蛋挞两只|29.9|港式奶茶 22,蛋挞 9 2
34|糖水双拼|姜撞奶+红豆椰汁糕|25.8|姜撞奶 16,红豆椰汁糕 16
35|铜锅涮肉双人餐|手切羊肉+白菜豆腐+烧饼|198|清汤铜锅 28,手切羊肉 68 2,白菜豆腐拼盘 32,麻酱蘸料 8 2,芝麻烧饼 5 4
36|咖啡贝果组合|美式+奶油奶酪贝果|35.9|美式咖啡 25,奶油奶酪贝果 24
37|宠物乐园单次票|一人一宠，两小时|39.9|入园两小时 66
38|生煎两客|一客鲜肉，一客虾仁|28|鲜肉生煎 16,虾仁生煎 24
39|蜜桃蛋糕下午茶|蜜桃切块两份+气泡水两杯|98|蜜桃蛋糕 42 2,气泡水 22 2
40|台球两小时|工作日通用，含两杯饮料|88|球台两小时 136,饮料 15 2
41|香薰蜡烛手作课|一人一份，作品可带走|68|蜡烛手作 88,礼盒包装 12|candle+wrapped-gift+hibiscus
41|双人陶艺拉坯体验|一对一指导，包烧制|168|拉坯体验 118 2,代为烧制 20 2|amphora+teacup-without-handle+artist-palette
41|亲子饼干烘焙课|一大一小，烤好带走|79|饼干烘焙 98,围裙租用 5 2|cookie+butter+baby
41|鲜花花束课|当季花材，约60分钟|99|花材 88,花艺指导 60|bouquet+rose+scissors
41|品牌尾货盲盒三件|到店自提，三件不重样|39.9|盲盒 29 3|package+wrapped-gift+teddy-bear
41|运动鞋清洗养护|两天取件，含除味|25|清洗养护 39|running-shoe+soap+bubbles
41|行李箱维修保养|换轮或换锁，当天取|49|维修保养 79|luggage+wrench+gear
41|礼品包装两份|含手写贺卡|19.9|礼品包装 16 2|wrapped-gift+ribbon+love-letter
`
  .trim()
  .split('\n')
  .map(row => row.split('|'))

/** By the shop's category. */
const rules: Record<string, string> = {
  火锅: '每桌限用一张，不与店内其他优惠同享',
  烧烤: '每桌限用一张，不与店内其他优惠同享',
  电影演出: '请至少提前30分钟到店取票',
  丽人美发: '长发或加厚如需补差价，以到店确认为准',
  休闲娱乐: '法定节假日不可用',
  宠物: '请携带宠物免疫证明',
}

const numbers = rows.map(([shop]) => shop)

export const meals = rows.map(([shop, title, label, price, parts, things], index): Meal => {
  const { ShopId, ShopCategory, pictures } = nearbyShops[Number(shop) - 1]
  const at = index - numbers.indexOf(shop)
  const ProductId = `k${shop}-${at + 1}`
  const items = parts.split(',').map(part => {
    const [ProductDetailsName, price, quantity = '1'] = part.split(' ')
    return { ProductDetailsName, Quantity: Number(quantity), Price: Number(price) }
  })
  return {
    ProductId,
    ShopId,
    typeId: '',
    ProductName: title.replace('!', ''),
    ProductDescribe: ShopCategory,
    ProductDetails: '',
    label,
    items,
    rule: rules[ShopCategory] ?? '',
    pictures: [things ? `/img/${things}.svg` : pictures[(at + 1) % pictures.length]],
    activity: 0,
    slot: 0,
    PurchaseNumber: 1,
    MaxBuyCount: 50,
    views: 290 + Number(shop) * 310 + at * 45,
    sold: 33 + Number(shop) * 57 + at * 21,
    specs: [
      {
        ProductSpecsId: `${ProductId}-1`,
        Colour: '',
        Size: '',
        PreSaleTime: '',
        Price: items.reduce((sum, { Price, Quantity }) => sum + Price * Quantity, 0),
        MemberPrice: Number(price),
        ActivityPrice: 0,
        StockAmount: title.startsWith('!') ? 0 : 200,
        ActivityStockAmount: 0,
      },
    ],
  }
})

export const findMeal = (id: string) => meals.find(({ ProductId }) => ProductId === id) ?? refuse('套餐不存在或已下架')

/** A product or set meal by its id. Undefined when it is no longer on sale. */
export const productById = (id: string): Goods | undefined =>
  [...meals, ...goods].find(({ ProductId }) => ProductId === id)
export const findProduct = (id: string) => productById(id) ?? refuse('商品不存在或已下架')
