import type { Account } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { isMember } from '../core/wallet.ts'

export interface Shop {
  ShopId: string
  ShopName: string
  ShopPortraitImageUrl: string
  ShopCityName: string
  /** The chat id of its customer service. */
  UserSig: string
  describe: string
  /** Freight in yuan below the amount from which delivery is free. */
  freight: number
  freeFrom: number
}

export interface Spec {
  ProductSpecsId: string
  Colour: string
  Size: string
  Price: number
  MemberPrice: number
  ActivityPrice: number
  StockAmount: number
  ActivityStockAmount: number
  PreSaleTime: string
}

/** 0 none, 1 flash sale, 2 member bargain, 3 special price, 4 platform activity. */
export type Activity = 0 | 1 | 2 | 3 | 4

export interface Goods {
  ProductId: string
  ShopId: string
  /** Second-level class. */
  typeId: string
  ProductName: string
  ProductDescribe: string
  ProductDetails: string
  pictures: string[]
  activity: Activity
  /** Flash sales alternate between three groups; this is the group of the product. */
  slot: number
  PurchaseNumber: number
  MaxBuyCount: number
  views: number
  sold: number
  specs: Spec[]
}

const DAY = 86400000
const img = (name: string) => `/img/${name}.svg`

export const classes = [
  { id: 'c1', name: '数码家电', types: ['手机配件', '影音娱乐', '电脑办公', '厨房电器'] },
  { id: 'c2', name: '服饰鞋包', types: ['鞋靴', '服装', '箱包配饰'] },
  { id: 'c3', name: '食品生鲜', types: ['新鲜水果', '休闲零食', '粮油调味', '茶酒饮料'] },
  { id: 'c4', name: '美妆个护', types: ['护肤彩妆', '洗护清洁'] },
  { id: 'c5', name: '家居生活', types: ['家具家纺', '绿植花卉', '厨房用品'] },
  { id: 'c6', name: '运动母婴', types: ['运动户外', '母婴玩具', '宠物用品'] },
].map(({ id, name, types }) => ({
  id,
  name,
  types: types.map((name, index) => ({ id: `${id}-${index + 1}`, name })),
}))
export const typeByName = new Map(classes.flatMap(({ types }) => types).map(({ id, name }) => [name, id]))

const shopRows: [name: string, picture: string, city: string, describe: string, freight: number, freeFrom: number][] = [
  ['朔贝数码旗舰店', 'headphone', '深圳', '正品数码，7天无理由退换', 0, 0],
  ['鲜果直达', 'cherries', '广州', '产地直采，坏果包赔', 8, 99],
  ['轻步运动馆', 'running-shoe', '泉州', '专业跑鞋与训练装备', 0, 0],
  ['素颜实验室', 'lotion-bottle', '上海', '温和成分，敏感肌也能用', 6, 59],
  ['一间小厨', 'cooking', '佛山', '让做饭变成一件轻松的事', 10, 129],
  ['木作家居', 'couch-and-lamp', '东莞', '实木家具，送货上门', 0, 0],
  ['山野茶铺', 'teapot', '福州', '明前春茶，当季现制', 6, 88],
  ['毛球宠物', 'cat', '杭州', '给毛孩子的一日三餐', 8, 99],
  ['慢时光花房', 'bouquet', '昆明', '基地直发，鲜花三天保鲜', 12, 66],
  ['小树苗母婴', 'teddy-bear', '宁波', '安心陪伴每一步成长', 0, 0],
  ['城市特卖仓', 'shopping-bags', '义乌', '品牌好货，每天都有特价', 0, 0],
]

export const shops: Shop[] = shopRows.map(([name, picture, city, describe, freight, freeFrom], index) => ({
  ShopId: `s${index + 1}`,
  ShopName: name,
  ShopPortraitImageUrl: img(picture),
  ShopCityName: city,
  UserSig: `shop${index + 1}`,
  describe,
  freight,
  freeFrom,
}))

/**
 * Goods by shop: name | picture of the product and the things around it | class | price | specs, with options after
 * "!": an activity with its price ("flash:99"), a limit ("limit:2"), a smallest purchase ("from:3"), a sold-out spec
 * ("out:2"), an activity that is sold out ("gone"), a pre-sale ("pre").
 */
const stock = `
朔贝数码头戴式无线降噪耳机 40小时续航 蓝牙5.3 可折叠|headphone+mobile-phone+laptop|影音娱乐|399|星空黑/月光白/雾霾蓝*标准版 !flash:268.5
朔贝数码65W氮化镓快充插头 手机平板笔记本三合一通用|electric-plug+mobile-phone+laptop|手机配件|159|白色/黑色 !member:99
朔贝数码机械键盘 87键热插拔 有线无线双模 办公游戏两用|keyboard+computer-mouse+desktop-computer|电脑办公|329|青轴/红轴/茶轴 !out:2
便携蓝牙音箱 复古收音机造型 全波段调频 户外防水低音炮|radio+camping+musical-notes|影音娱乐|199|深灰/橄榄绿
朔贝数码4K高清复古相机 入门微单 旅行家用随手拍|camera+beach-with-umbrella+luggage|影音娱乐|1299|标准版/旅行套装 !limit:2
静音无线鼠标 朔贝数码人体工学办公鼠标 充电款即插即用|computer-mouse+laptop+hot-beverage|电脑办公|79.9|曜石黑/奶油白
智能手表 心率血氧监测 指针表盘 运动防水 14天长续航|watch+running-shoe+mobile-phone|手机配件|699|42mm/46mm !activity:599
复古家用投影仪 1080P高清 胶片机造型 卧室客厅投墙即看|film-projector+popcorn+couch-and-lamp|影音娱乐|1899|标准版 !special:1599
智利车厘子 JJ级大果 礼盒装 冷链直达 脆甜多汁|cherries+wrapped-gift+ice|新鲜水果|198|2.5kg/5kg !member:139
丹东99草莓 当天现摘 牛奶草莓 冷链空运 坏果包赔|strawberry+glass-of-milk+seedling|新鲜水果|89|1.5kg/3kg !pre
阿克苏冰糖心苹果 当季现摘 脆甜红富士 产地整箱直发|red-apple+deciduous-tree+basket|新鲜水果|49.9|2.5kg/4.5kg
海南贵妃芒果 香甜多汁 树上熟小核薄皮 整箱现摘现发|mango+palm-tree+tropical-drink|新鲜水果|59.9|2.5kg/5kg
云南夏黑葡萄 无籽无核 当季现摘 果粉饱满 自然清甜|grapes+leaf-fluttering-in-wind+wine-glass|新鲜水果|79|1kg/2kg !flash:49.9
赣南脐橙 皮薄爆汁 当季新鲜现摘 手剥甜橙 整箱直发|tangerine+deciduous-tree+beverage-box|新鲜水果|45|2.5kg/5kg
海南金钻凤梨 免泡盐水 当季现摘 香甜无渣 整果直发|pineapple+palm-tree+kitchen-knife|新鲜水果|39.9|2个装/4个装
海南老椰子 现开椰肉 椰香浓郁 送开椰器 炖汤甜品都好用|coconut+palm-tree+tropical-drink|新鲜水果|55|4个装/9个装 !limit:3
轻弹缓震跑步鞋 透气网面 男女同款 日常慢跑体测训练鞋|running-shoe+socks+stopwatch|鞋靴|329|39码/40码/41码/42码/43码 !flash:199
速干运动T恤 男女同款 吸湿排汗 跑步健身短袖上衣|t-shirt+shorts+running-shoe|服装|79|S码/M码/L码/XL码
户外登山徒步鞋 防滑耐磨 高帮护踝 真皮防泼水|hiking-boot+mountain+backpack|鞋靴|459|40码/41码/42码 !out:1
轻步速干运动短裤 抽绳宽松 健身瑜伽沙滩两用|shorts+t-shirt+beach-with-umbrella|服装|69|M码/L码
比赛用篮球 7号标准球 PU软皮 室内外耐磨防滑|basketball+running-shoe+trophy|运动户外|119|橙色/双色 !activity:99
碳素羽毛球拍 双拍套装 超轻耐打 送羽毛球与手胶|badminton+sports-medal+socks|运动户外|239|蓝色/红色
双肩背包 大容量通勤书包 可放15.6英寸电脑 轻便防泼水|backpack+laptop+notebook|箱包配饰|189|黑色/卡其/墨绿 !special:139
速干运动袜 3双装 毛巾底中筒 吸汗防臭 跑步篮球袜|socks+running-shoe+basketball|服装|39.9|白色/黑色 !from:2
素颜实验室氨基酸温和洁面乳 120g 按压瓶 敏感肌可用|lotion-bottle+bubbles+mirror|护肤彩妆|89|单支/两支装 !activity:49.9
丝绒哑光口红 显白不沾杯 滋润不拔干 日常通勤色|lipstick+mirror+rose|护肤彩妆|129|豆沙色/正红色/枫叶棕
防晒太阳镜 偏光防紫外线 驾驶出行墨镜 轻盈不压鼻|sunglasses+beach-with-umbrella+automobile|箱包配饰|159|茶色/灰色
手工精油皂 玫瑰香 冷制工艺 洁面沐浴两用 泡沫绵密|soap+rose+bathtub|洗护清洁|35|100g/3块装
声波电动牙刷 护龈软毛 五档清洁模式 一次充电用60天|toothbrush+tooth+mirror|洗护清洁|199|白色/粉色/蓝色 !member:129
护手霜礼盒 6支装 滋润保湿不油腻 生日伴手礼物|wrapped-gift+lotion-bottle+bouquet|护肤彩妆|69|经典香氛
雕花补光化妆镜 三档柔光 台面梳妆镜 充电便携两用|mirror+lipstick+candle|护肤彩妆|269|珍珠白/樱花粉
铸铁珐琅锅 24cm 家用炖煮汤锅 燃气电磁炉通用|pot-of-food+carrot+herb|厨房用品|399|番茄红/海盐蓝 !special:299
不粘平底煎锅 麦饭石涂层 少油烟 煎蛋牛排早餐锅|cooking+bread+tomato|厨房用品|129|26cm/30cm
德国钢主厨刀 锋利耐磨 家用切片切肉刀 防滑手柄|kitchen-knife+carrot+cut-of-meat|厨房用品|168|单刀/刀具三件套
东北五常大米 当季新米 真空包装 蒸饭软糯回甘|cooked-rice+sheaf-of-rice+chopsticks|粮油调味|69.9|5kg/10kg !activity:59.9
低醇甜白起泡酒 果香清爽 聚会庆祝 送高脚杯两只|bottle-with-popping-cork+clinking-glasses+party-popper|茶酒饮料|118|750ml/1.5L
玻璃密封罐 食品级防潮储物罐 茶叶干果杂粮收纳瓶|jar+peanuts+honey-pot|厨房用品|25.8|500g/1kg
便携多格电热饭盒 免注水加热 上班族保温便当盒|bento-box+briefcase+chopsticks|厨房电器|239|奶油白/抹茶绿
便携榨汁杯 一键鲜榨 充电无线 吸管随行杯 出门带着走|cup-with-straw+strawberry+tangerine|厨房电器|359|标准版/双杯版 !flash:259
北欧布艺沙发 小户型双人位 送落地灯 客厅阅读角|couch-and-lamp+potted-plant+framed-picture|家具家纺|899|米白/墨绿
实木餐椅 两把装 靠背椅子 北欧简约餐厅家用 免安装|chair+potted-plant+fork-and-knife-with-plate|家具家纺|499|原木色/胡桃色 !limit:4
云朵造型护颈枕 慢回弹记忆棉 亲肤可拆洗 助眠枕头|cloud+bed+crescent-moon|家具家纺|119|低枕/高枕
长绒棉四件套 全棉贡缎 亲肤裸睡 床单被套枕套|bed+teddy-bear+crescent-moon|家具家纺|369|1.5米床/1.8米床 !member:269
复古灯泡台灯 黄铜底座 触摸三档调光 床头阅读氛围灯|light-bulb+open-book+bed|家具家纺|189|黄铜色/黑色
香薰蜡烛 大豆蜡 无烟持久留香 卧室助眠 节日伴手礼|candle+bathtub+hibiscus|家具家纺|79|白茶/雪松/橙花
明前龙井 2026新茶 独立袋泡茶包 办公室冷热双泡|teacup-without-handle+herb+teapot|茶酒饮料|268|50g/125g
山野茶铺铁观音 清香型 兰花香 送陶瓷茶壶 礼盒装|teapot+teacup-without-handle+herb|茶酒饮料|128|250g/500g
手冲挂耳咖啡 20包 现磨黑咖啡 无蔗糖 阿拉比卡豆|hot-beverage+croissant+beans|茶酒饮料|89|中度烘焙/深度烘焙 !activity:69
桂花米酒 低度微醺 江南手工酿造 陶瓶装 冷热皆宜|sake+blossom+cooked-rice|茶酒饮料|58|单瓶/两瓶装
野生土蜂蜜 陶罐装 深山百花蜜 自然成熟 无添加|honey-pot+honeybee+blossom|粮油调味|98|500g/1kg
每日坚果 炭烤带壳花生 原味酥脆 独立小包装 30包|peanuts+beer-mug+chestnut|休闲零食|109|30包 !member:79
手工曲奇饼干 巧克力豆 现烤酥脆 下午茶零食铁盒装|cookie+glass-of-milk+chocolate-bar|休闲零食|39.9|黄油味/抹茶味/可可味
85%黑巧克力 纯可可脂 微苦醇厚 独立小片装 办公室零食|chocolate-bar+hot-beverage+chestnut|休闲零食|49|10片装/20片装
深海小鱼干 猫咪零食 冻干鲜食 无盐无添加 高蛋白|fish+cat+paw-prints|宠物用品|158|1.5kg/5kg
狗狗磨牙棒 牛肉味大骨头 洁齿耐咬 大小型犬通用|bone+dog+paw-prints|宠物用品|29.9|10支装/30支装 !from:2
实木宠物小屋 四季通用猫窝狗窝 户外防雨 送可拆洗垫|house+dog+paw-prints|宠物用品|259|小号/大号
宠物储粮桶 智能恒湿真空保鲜 防潮防虫 一键开盖|bucket+cat+bone|宠物用品|299|3L/6L !special:239
云南玫瑰花束 基地直发 红玫瑰鲜切花 生日纪念日礼物|rose+bouquet+love-letter|绿植花卉|69|11枝/33枝 !flash:39.9
多肉植物组合盆栽 仙人掌仙人球 桌面绿植 好养活|cactus+potted-plant+sun|绿植花卉|45|6盆装/12盆装
室内绿植盆栽 幸福树 净化空气 客厅办公室 带陶盆|potted-plant+couch-and-lamp+window|绿植花卉|88|小盆/大盆
向日葵鲜切花 基地直发 当天采摘 客厅插花 花期长|sunflower+honeybee+sun|绿植花卉|39.9|5枝/10枝
郁金香种球 5度球 冬种春开 水培土培两用 送营养液|tulip+seedling+potted-plant|绿植花卉|35|10颗/20颗 !pre
毛绒泰迪熊 抱抱熊公仔 柔软可水洗 儿童生日礼物|teddy-bear+wrapped-gift+balloon|母婴玩具|99|35cm/60cm
儿童益智拼图 200片 加厚纸板 亲子互动早教玩具|puzzle-piece+crayon+teddy-bear|母婴玩具|49.9|恐龙/太空/海洋
宽口径玻璃奶瓶 防胀气 新生儿耐高温 仿母乳奶嘴|baby-bottle+teddy-bear+glass-of-milk|母婴玩具|88|160ml/240ml !activity:68
儿童滑板车 可折叠 三档调高 稳固大轮 3至12岁|kick-scooter+children-crossing+sun|母婴玩具|299|蓝色/粉色
婴儿纯棉连衣裙 无骨缝制 夏季薄款 亲肤透气小裙子|dress+ribbon+baby-bottle|母婴玩具|79|66码/73码/80码
全自动晴雨伞 黑胶防晒 抗风加固十骨 折叠便携|umbrella+droplet+sun|箱包配饰|89|藏青/墨绿 !flash:39.9 !gone
复古双铃闹钟 静音机芯 夜灯学生床头钟|alarm-clock+bed+open-book|家具家纺|69|奶白/天蓝 !flash:29.9 !gone
五号比赛足球 加厚耐踢 学生训练用球|soccer-ball+running-shoe+goal-net|运动户外|129|经典黑白 !flash:69 !gone
羊毛混纺围巾 双面格纹 加厚保暖 送礼盒|scarf+gloves+snowflake|服装|159|燕麦色/焦糖色 !flash:79
徐香猕猴桃 当季现摘 酸甜多汁 坏果包赔|kiwi-fruit+leaf-fluttering-in-wind+basket|新鲜水果|59.9|12枚装/24枚装 !flash:29.9
无线游戏手柄 震动反馈 电脑电视通用|video-game+television+popcorn|影音娱乐|199|曜石黑/极光白 !flash:129
黑珍珠海虾 船冻锁鲜 个大肉弹 净重四斤|shrimp+ice+lemon|粮油调味|168|2kg !flash:99
真皮手提包 通勤单肩两用 大容量托特|handbag+high-heeled-shoe+lipstick|箱包配饰|459|黑色/焦糖色 !flash:269
麒麟西瓜 沙瓤爆甜 产地现摘 整箱两只|watermelon+sun+ice|新鲜水果|49.9|2只装 !flash:19.9
防蓝光眼镜 轻至九克 办公护目 男女同款|glasses+laptop+books|箱包配饰|139|黑框/透明框 !flash:59
四轮静音行李箱 万向轮 可登机 密码锁|luggage+airplane+beach-with-umbrella|箱包配饰|399|20寸/24寸 !special:229
三季双人帐篷 速开免搭 防雨防晒 露营野餐|tent+camping+compass|运动户外|359|军绿/沙色 !special:199
阳山水蜜桃 汁多软糯 单果六两 产地直发|peach+leaf-fluttering-in-wind+basket|新鲜水果|99|8枚装/12枚装 !special:59
家用工具箱 四十二件套 维修一箱搞定|toolbox+hammer+wrench|厨房用品|169|标准版 !special:89
民谣吉他 新手入门 单板面 送琴包调音器|guitar+musical-notes+headphone|影音娱乐|699|原木色/日落色 !special:469
强光手电筒 充电远射 户外应急 防水铝壳|flashlight+camping+battery|运动户外|89|标准版 !special:49
专业乒乓球拍 双拍套装 送三只比赛球|ping-pong+trophy+sports-medal|运动户外|119|横拍/直拍 !special:69
怡颗莓蓝莓 果粉完整 酸甜爆汁 冷链直达|blueberries+leaf-fluttering-in-wind+ice|新鲜水果|79|6盒装/12盒装 !special:45
枫木双翘滑板 成人儿童 入门刷街代步|skateboard+running-shoe+sun|运动户外|239|涂鸦黑/海浪蓝 !special:149
流心月饼礼盒 八枚四味 中秋送礼 精美提盒|moon-cake+teapot+wrapped-gift|休闲零食|158|8枚装 !activity:99 !gone
三角牛油果 熟了再发 绵密细腻 轻食沙拉|avocado+bread+egg|新鲜水果|69|10枚装 !activity:39.9
冷萃珍珠奶茶 自煮黑糖珍珠 六杯量|bubble-tea+cookie+custard|茶酒饮料|59.9|黑糖味/茉莉味 !activity:39
`
  .trim()
  .split('\n')

/** The number of goods of each shop, in the order of the list above. */
const perShop = [8, 8, 8, 7, 8, 6, 8, 4, 5, 5, 22]
const activities: Record<string, Activity> = { flash: 1, member: 2, special: 3, activity: 4 }

function readGoods(row: string, index: number): Goods {
  const [ProductName, scene, type, priceText, rest] = row.split('|')
  const [thing] = scene.split('+')
  const [labels, ...marks] = rest.split(/ ?!/)
  const special = Object.fromEntries(marks.map(mark => mark.trim().split(':')))
  const activityName = Object.keys(activities).find(name => name in special) ?? ''
  const price = Number(priceText)
  const [first, shared = ''] = labels.trim().split('*')
  const ProductId = `p${index + 1}`
  const specs = first.split('/').map((Colour, at): Spec => {
    // larger sizes cost more, colours and shoe sizes don't
    const factor = /^\d.*(kg|ml|L|g|装|枝|盆|颗|cm)$/.test(Colour) && !/码/.test(Colour) ? 1 + at * 0.8 : 1
    const cost = (yuan: number) => Math.round(yuan * factor * 100) / 100
    const isOut = Number(special.out) === at + 1
    return {
      ProductSpecsId: `${ProductId}-${at + 1}`,
      Colour,
      Size: shared,
      Price: cost(price),
      MemberPrice: price < 100 ? cost(price * 0.9) : Math.round(cost(price * 0.9)),
      ActivityPrice: activityName ? cost(Number(special[activityName])) : 0,
      StockAmount: isOut ? 0 : 30 + ((index * 7 + at * 13) % 90),
      ActivityStockAmount: isOut || 'gone' in special || !activityName ? 0 : 12 + ((index + at) % 9),
      PreSaleTime: 'pre' in special ? stamp(Date.now() + 12 * DAY) : '',
    }
  })
  let shop = 0
  for (let before = perShop[0]; index >= before; before += perShop[++shop]);
  return {
    ProductId,
    ShopId: shops[shop].ShopId,
    typeId: typeByName.get(type)!,
    ProductName,
    ProductDescribe: `【${shops[shop].ShopName}】`,
    ProductDetails: `<h3>${ProductName}</h3><p>${shops[shop].describe}。</p><p><img src="${img(scene)}" alt=""></p><p>下单后48小时内发货，支持全国联保与7天无理由退换。</p>`,
    // the product alone, in use, four of it, and with its parcel
    pictures: [thing, scene, [thing, thing, thing, thing].join('+'), `package+${thing}`].map(img),
    activity: activities[activityName] ?? 0,
    slot: index % 3,
    PurchaseNumber: Number(special.from ?? 1),
    MaxBuyCount: Number(special.limit ?? 50),
    views: 800 + ((index * 1373) % 9000),
    sold: 20 + ((index * 389) % 6000),
    specs,
  }
}

export const goods: Goods[] = stock.map(readGoods)

export const findShop = (id: string) => shops.find(shop => shop.ShopId === id) ?? refuse('店铺不存在')
export const findGoods = (id: string) => goods.find(item => item.ProductId === id) ?? refuse('商品不存在或已下架')
export const findSpec = (id: string) => {
  const item = goods.find(item => item.specs.some(spec => spec.ProductSpecsId === id)) ?? refuse('商品不存在或已下架')
  return { item, spec: item.specs.find(spec => spec.ProductSpecsId === id)! }
}

const TURN = 10 * 60000
/** The flash sale that runs now, or a later one: its number, the group of its goods, its start and end. */
export function flashTurn(after = 0, now = Date.now()) {
  const number = Math.floor(now / TURN) + after
  return { number, slot: number % 3, start: number * TURN, end: (number + 1) * TURN }
}

/** The state of a product's promotion. A flash sale also has its start, and the time until its end. */
export function promotion(item: Goods, now = Date.now()) {
  if (item.activity !== 1) return { PromotionStatus: item.activity ? 1 : 0, StartTime: '', EndTime: '' }
  const turn = [0, 1, 2].map(after => flashTurn(after, now)).find(({ slot }) => slot === item.slot)!
  return {
    PromotionStatus: turn.start <= now ? 1 : 0,
    StartTime: stamp(turn.start).slice(11),
    EndTime: timeLeft(turn.end, now),
  }
}

/** The time left as hours, minutes and seconds, rounded up so that a countdown ends after the sale. */
export const timeLeft = (end: number, now = Date.now()) =>
  new Date(Math.max(0, Math.ceil((end - now) / 1000)) * 1000).toISOString().slice(11, 19)

/** Whether this user pays the price of the activity; a member bargain is only for members. */
export function paysActivityPrice(item: Goods, spec: Spec, account?: Account) {
  const isOpen = item.activity === 2 ? isMember(account) : promotion(item).PromotionStatus === 1
  return isOpen && spec.ActivityPrice > 0
}

/** The price of one piece for this user, in yuan. */
export function unitPrice(item: Goods, spec: Spec, account?: Account) {
  if (paysActivityPrice(item, spec, account)) return spec.ActivityPrice
  return isMember(account) ? spec.MemberPrice : spec.Price
}

const stockField = (item: Goods, spec: Spec) =>
  promotion(item).PromotionStatus !== 0 && spec.ActivityPrice ? 'ActivityStockAmount' : 'StockAmount'

export const stockOf = (item: Goods, spec: Spec) => spec[stockField(item, spec)]

/** Takes pieces out of stock. Returns a function that puts them back. */
export function takeStock(item: Goods, spec: Spec, quantity: number) {
  const field = stockField(item, spec)
  if (!(quantity > 0) || spec[field] < quantity) refuse(`${item.ProductName}库存不足`)
  spec[field] -= quantity
  item.sold += quantity
  return () => {
    spec[field] += quantity
    item.sold -= quantity
  }
}

export const specText = ({ Colour, Size }: Pick<Spec, 'Colour' | 'Size'>) => [Colour, Size].filter(Boolean).join('*')

/** A product in a list. A flash sale that has not begun counts as no activity. */
export function goodsRow(item: Goods) {
  const { Price, MemberPrice, ActivityPrice } = item.specs[0]
  const ActiveProductType = promotion(item).PromotionStatus ? item.activity : 0
  return {
    ProductId: item.ProductId,
    ShopId: item.ShopId,
    // a product without a class is a set meal of a nearby shop
    ShopType: item.typeId ? 1 : 2,
    ProductName: item.ProductName,
    ImagePath: item.pictures[0],
    ActiveProductType,
    ActivityPrice,
    MemberPrice,
    Price,
  }
}

/** Sorts goods: 1 by views, 2 by sales, 3 by the price that the list shows. Anything else keeps their order. */
export function orderGoods(list: Goods[], by: number, isDesc: boolean) {
  const price = (item: Goods) => {
    const row = goodsRow(item)
    return [1, 2].includes(row.ActiveProductType) ? row.ActivityPrice : row.MemberPrice
  }
  const keys: Record<number, (item: Goods) => number> = {
    1: item => -item.views,
    2: item => -item.sold,
    3: item => price(item) * (isDesc ? -1 : 1),
  }
  const key = keys[by]
  return key ? [...list].sort((a, b) => key(a) - key(b)) : list
}
