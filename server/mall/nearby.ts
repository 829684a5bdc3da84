/** A shop that customers visit. It sells set meals. */
export interface NearbyShop {
  ShopId: string
  ShopName: string
  ShopPortraitImageUrl: string
  ShopCategory: string
  /** Average score, 0 to 5. */
  ShopReviews: number
  /** The average price per person, in yuan. */
  Consumption: number
  ShopAddress: string
  /** Its opening hours. */
  BusinessTime: string
  Telephone: string
  /** Addresses; the first is the portrait of the shop. */
  pictures: string[]
  ShopLongitude: number
  ShopLatitude: number
}

const img = (name: string) => `/img/${name}.svg`

/** name | things of its pictures | category | score | spend | place | opening hours | phone | address */
const rows = `
老街重庆火锅|pot-of-food+hot-pepper+leafy-green+mushroom+shrimp+beer-mug|火锅|4.8|86|114.0579,22.5433|11:00-23:00|0755-83300101|福田区福华路88号
小满牛肉面馆|steaming-bowl+cut-of-meat+chopsticks+egg+herb|面馆|4.5|22|114.0642,22.5391|07:00-21:30|0755-83300102|福田区民田路12号
阿婆蒸汽小笼|dumpling+chopsticks+ginger-root|小吃|4.6|18|114.0531,22.5487|06:30-20:00|0755-83300103|福田区莲花路36号
豆蔻手冲咖啡|hot-beverage+croissant+beans+cookie+waffle+butter|咖啡|4.96|32|114.0691,22.5462|08:00-22:00|0755-83300104|福田区益田路5033号
云朵烘焙工坊|shortcake+strawberry+cupcake+birthday-cake+croissant+cookie|蛋糕甜点|4.7|45|114.0487,22.5368|09:00-21:00|0755-83300105|福田区新洲路15号
剪刻理发店|scissors+mirror+barber-pole+lotion-bottle|丽人美发|4.4|68|114.0725,22.5417|10:00-21:30||福田区福民路101号
光影巨幕影城|clapper-board+popcorn+admission-tickets+cup-with-straw+film-projector+glasses|电影演出|4.9|49|114.0608,22.5512|10:00-次日01:00|0755-83300107|福田区深南大道2005号
欢乐保龄球馆|bowling+trophy+socks+cup-with-straw+pool-8-ball|休闲娱乐|5|75|114.0802,22.5359|10:00-24:00|0755-82300108|罗湖区红荔路9号
老灶台炭火烤串|meat-on-bone+fire+beer-mug+ear-of-corn+shrimp|烧烤|4.6|72|114.0561,22.5402|17:00-次日02:00|0755-83300109|福田区福强路21号
力点健身房|flexed-biceps+running-shoe+stopwatch+droplet|运动健身|4.7|60|114.0634,22.5458|06:30-23:00|0755-83300110|福田区深南中路3号
毛球宠物生活馆|dog+bone+soap+cat+paw-prints|宠物|4.9|88|114.0516,22.5421|10:00-21:00|0755-83300111|福田区景田路42号
渔湾海鲜火锅|pot-of-food+crab+shrimp+oyster+lemon|火锅|4.7|128|114.0714,22.5329|11:00-22:30|0755-83300112|福田区滨河大道66号
一碗重庆小面|steaming-bowl+hot-pepper+peanuts+leafy-green|面馆|4.3|16|114.0576,22.5479|07:00-22:00|0755-83300113|福田区商报路7号
转角白日咖啡|hot-beverage+cookie+potted-plant+waffle|咖啡|4.6|28|114.0545,22.5361|07:30-20:00|0755-83300114|福田区石厦北二街9号
糖罐冰淇淋|soft-ice-cream+cherries+waffle+shaved-ice+strawberry|蛋糕甜点|4.5|26|114.0667,22.5349|10:00-22:30|0755-83300115|福田区购物公园B1层
深夜烤鱼铺|fish+hot-pepper+lemon+onion+beer-mug|烧烤|4.4|79|114.0473,22.5452|17:30-次日03:00|0755-83300116|福田区景田北街18号
拾光美甲美睫|nail-polish+ribbon+mirror+rose|丽人美发|4.8|98|114.0622,22.5376|10:30-22:00|0755-83300117|福田区福华三路5号
小剧场·南方|performing-arts+admission-tickets+musical-notes+microphone|电影演出|4.7|120|114.0853,22.5441|13:00-22:00|0755-82300118|罗湖区笋岗西路30号
游戏方块电玩城|joystick+video-game+teddy-bear+coin|休闲娱乐|4.2|50|114.0653,22.5503|10:00-23:00|0755-83300119|福田区华强北路108号
静水瑜伽|lotus+potted-plant+candle+droplet|运动健身|4.9|95|114.0496,22.5521|08:00-21:30|0755-83300120|福田区莲花支路2号
喵星人驿站|cat+yarn+fish+mouse|宠物|4.8|58|114.0758,22.5478|11:00-21:00|0755-83300121|福田区八卦三路16号
肥仔肠粉王|takeout-box+egg+shrimp+leafy-green|小吃|4.7|14|114.0597,22.5359|06:00-14:00||福田区岗厦村三坊8号
牛油小院|pot-of-food+cut-of-meat+garlic+hot-pepper|火锅|4.2|78|114.0901,22.5396|11:00-次日01:00|0755-82300123|罗湖区宝安南路55号
兰山手工拉面|steaming-bowl+cut-of-meat+herb+garlic|面馆|4.6|24|114.0441,22.5398|08:00-21:00|0755-83300124|福田区沙嘴路31号
麦田早餐面包|bread+baguette-bread+butter+glass-of-milk|蛋糕甜点|4.4|19|114.0705,22.5531|07:00-19:30|0755-83300125|福田区笔架山路6号
羽众羽毛球馆|badminton+sports-medal+running-shirt+socks|运动健身|4.5|45|114.0411,22.5477|08:00-23:00|0755-83300126|福田区农林路77号
密室研究所|locked-with-key+detective+puzzle-piece+scroll|休闲娱乐|4.7|138|114.0789,22.5415|12:00-24:00|0755-83300127|福田区振华路88号
街角煎饼铺子|pancakes+egg+hot-pepper|小吃|4.1|9|114.0587,22.5444|06:30-10:30||福田区福中路地铁口
理想发型沙龙|hair-pick+scissors+lotion-bottle+mirror|丽人美发|4.6|158|114.0556,22.5339|10:00-21:00|0755-83300129|福田区福民路星河广场2层
星空汽车影院|film-projector+popcorn+automobile+night-with-stars|电影演出|4.3|68|114.0302,22.5301|19:00-次日01:00|0755-83300130|福田区红树林路1号
西关竹升面|steaming-bowl+shrimp+egg+leafy-green|面馆|4.8|26|113.2489,23.1241|07:30-21:00|020-81300131|广州市荔湾区恩宁路49号
珠江夜烧烤|meat-on-bone+oyster+garlic+beer-mug|烧烤|4.5|83|113.2671,23.1198|17:00-次日02:00|020-83300132|广州市越秀区沿江中路20号
骑楼咖啡|hot-beverage+custard+cookie+butter|咖啡|4.7|35|113.2602,23.1312|09:00-21:00|020-83300133|广州市越秀区中山六路11号
阿嬷糖水铺|bowl-with-spoon+coconut+beans+ginger-root|小吃|4.9|17|113.2566,23.1275|11:00-24:00|020-81300134|广州市荔湾区宝华路88号
胡同铜锅涮肉|pot-of-food+cut-of-meat+onion+garlic|火锅|4.8|118|116.4032,39.9145|11:00-22:00|010-64300135|北京市东城区南锣鼓巷36号
鼓楼西咖啡|hot-beverage+bagel+cookie|咖啡|4.5|38|116.3921,39.9062|08:30-20:30|010-64300136|北京市西城区鼓楼西大街9号
毛小孩宠物公园|dog+tennis+bone+bathtub|宠物|4.6|66|116.4188,39.9011|09:00-20:00|010-65300137|北京市东城区东四北大街5号
弄堂生煎|dumpling+shallow-pan-of-food+herb+chopsticks|小吃|4.7|21|121.4762,31.2331|06:30-20:30|021-63300138|上海市黄浦区云南南路72号
梧桐树下蛋糕|shortcake+peach+tropical-drink+cupcake|蛋糕甜点|4.8|56|121.4571,31.2189|10:00-21:00|021-64300139|上海市徐汇区武康路101号
外滩桌球俱乐部|pool-8-ball+trophy+cocktail-glass|休闲娱乐|4.4|88|121.4843,31.2368|13:00-次日02:00|021-63300140|上海市黄浦区圆明园路15号
城市特卖仓体验店|shopping-bags+wrapped-gift+candle+cookie|休闲娱乐|4.8|68|120.0874,29.3312|09:30-21:30|0579-85300141|义乌市商城大道198号
`
  .trim()
  .split('\n')
  .map(row => row.split('|'))

export const nearbyShops = rows.map((row, index): NearbyShop => {
  const [ShopName, things, ShopCategory, score, spend, place, BusinessTime, Telephone, ShopAddress] = row
  const [ShopLongitude, ShopLatitude] = place.split(',').map(Number)
  const names = things.split('+')
  // every picture shows another thing in front of the first one
  const scene = (at: number) => (at ? [names[at], names[0], names[at + 1] ?? names[1]] : names.slice(0, 3))
  const pictures = names.map((_, at) => img(scene(at).join('+')))
  return {
    ShopId: `n${index + 1}`,
    ShopName,
    ShopCategory,
    ShopAddress,
    BusinessTime,
    Telephone,
    pictures,
    ShopPortraitImageUrl: pictures[0],
    ShopReviews: Number(score),
    Consumption: Number(spend),
    ShopLongitude,
    ShopLatitude,
  }
})

export const nearbyShop = (id: string) => nearbyShops.find(({ ShopId }) => ShopId === id)

/** The distance between two places in km. */
export function distance(longitude: number, latitude: number, shop: NearbyShop) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const [one, other] = [radians(latitude), radians(shop.ShopLatitude)]
  const half = (from: number, to: number) => Math.sin((to - from) / 2) ** 2
  const share =
    half(one, other) + Math.cos(one) * Math.cos(other) * half(radians(longitude), radians(shop.ShopLongitude))
  return 12742 * Math.asin(Math.sqrt(share))
}
