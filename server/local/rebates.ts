import { Hono } from 'hono'
import { html } from 'hono/html'
import { type Controller, refuse, signedIn } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { partnerPage } from '../mall/partnerPage.ts'

/** Goods of the partner: name | picture | price for members | what they save. */
const stock = `
一次性纯棉洗脸巾 加厚珍珠纹 80抽|roll-of-paper|9.9|10
厨房去油百洁布 不沾油可挂 10片装|sponge|8.8|6.1
彩色长尾夹 办公票夹 48只盒装|paperclip|6.9|3
静音鼠标垫 加厚锁边 防滑底|computer-mouse|9.9|5
五号碱性电池 遥控器玩具通用 8粒|battery|9.9|7.9
手撕麻花 传统油酥 独立包装 500g|pretzel|9.9|6
儿童彩笔 可水洗 24色盒装|crayon|9.9|9
便携折叠梳镜 随身小圆镜|mirror|5.9|4
家用小蒜臼 加深防溅 带木杵|garlic|9.9|8
棉柔隐形船袜 浅口不掉跟 5双|socks|9.9|10
桌面小盆栽 薄荷种子套装|seedling|7.9|5
加厚垃圾袋 抽绳款 60只|bucket|9.9|6
真无线耳机 半入耳 长续航通话降噪|headphone|129|70
机械键盘 客制化热插拔 三模连接|keyboard|219|80
家用彩色打印机 手机无线直连 作业打印|printer|499|100
43寸全面屏电视 语音遥控 投屏|television|999|300
掌上游戏机 怀旧款 双人对战|joystick|89.5|40
儿童智能手表 视频通话 定位防水|watch|268|131
高倍天文望远镜 儿童入门 送三脚架|telescope|299|160
拍立得相机 复古色 送十张相纸|camera|439|60
希腊风味奶酪块 儿童高钙零食 20粒|cheese-wedge|39.9|15
手工贝果 全麦低脂 6只装|bagel|26.8|8
鲜甜玉米 水果玉米 8根真空装|ear-of-corn|29.9|20
冷冻生蚝 半壳大个 蒸烤都香 20只|oyster|69|30
波士顿龙虾 鲜活熟冻 一只约一斤|lobster|128|60
海苔手卷寿司套装 送竹帘|sushi|35.9|14
甜甜圈礼盒 六种口味 冷冻锁鲜|doughnut|45|14
奶油爆米花 球形 大桶装 500g|popcorn|19.9|10
香蕉 产地直发 自然熟 五斤|banana|18.8|11.1
五香板栗仁 即食小包 10袋|chestnut|24.9|15
藤编收纳筐 桌面杂物整理 三件套|basket|32|17
加厚扫把簸箕套装 不沾头发|broom|29.9|10
男士电动剃须刀 三刀头 全身水洗|razor|99|60
四色马克笔画材套装 学生美术|artist-palette|58|21
针织棒球帽 四季款 男女可戴|billed-cap|39|20
直筒牛仔裤 弹力微宽松 四季可穿|jeans|89|50
轻便雪地手套 触屏加绒|gloves|25.9|13
俄罗斯套娃摆件 手绘椴木 五层|nesting-dolls|59|30
减压悠悠球 专业钢轴 比赛款|yo-yo|19.9|10
沙燕风筝 微风易飞 送线轮|kite|22.5|7.5
`
  .trim()
  .split('\n')
  .map((row, index) => {
    const [SkuName, thing, price, saved] = row.split('|')
    const SkuId = String(100012000000 + index * 7919)
    return {
      SkuId,
      SkuName,
      SkuImageUrl: `/img/${thing}.svg`,
      MaterialUrl: `goods/${SkuId}`,
      ShuobeiPrice: Number(price),
      ReducePrice: Number(saved),
      CouponLink: '',
      CouponGetEndTime: stamp(Date.now() + 7 * 86400000),
    }
  })

const channels = [
  { JDEliteId: 10, ChannelAppName: '9.9包邮', goods: stock.slice(0, 12) },
  { JDEliteId: 22, ChannelAppName: '热销爆品', goods: stock.filter((_, index) => index % 2) },
  { JDEliteId: 24, ChannelAppName: '数码家电', goods: stock.slice(12, 20) },
  { JDEliteId: 25, ChannelAppName: '超市', goods: stock.slice(20, 30) },
  { JDEliteId: 26, ChannelAppName: '母婴玩具', goods: [] },
  { JDEliteId: 27, ChannelAppName: '居家日用', goods: stock.slice(30) },
]
const PAGE = 10

/** The partner's goods, and the links by which he knows whose rebate a purchase is. */
export const rebates: Controller = {
  'JdUnion/GetChannelList': () => channels.map(({ JDEliteId, ChannelAppName }) => ({ JDEliteId, ChannelAppName })),
  'JdUnion/GoodsList'(call) {
    const { goods } = channels.find(channel => channel.JDEliteId === call.number('EliteId')) ?? refuse('频道不存在')
    const end = call.number('PageIndex', 1) * PAGE
    return { GoodsList: goods.slice(end - PAGE, end), NextPage: end < goods.length }
  },
  'JdUnion/GoodsPromotionInfo': signedIn(call => {
    const { SkuId } = stock.find(goods => goods.SkuId === call.text('SkuId')) ?? refuse('商品已下架')
    return { SkuLink: `${call.origin}/services/rebates?order=${call.user.UserId}-${SkuId}` }
  }),
}

export const rebateRoutes = new Hono().get('/services/rebates', context => {
  const goods = stock.find(({ SkuId }) => context.req.query('order')?.endsWith(`-${SkuId}`))
  if (!goods) return context.notFound()
  return context.html(
    partnerPage(
      '京东',
      '#e1251b',
      html`<section>
        <h2>${goods.SkuName}</h2>
        <p>这里是合作方的网页，在此下单后返佣。</p>
        <b>￥${goods.ShuobeiPrice}</b>
      </section>`,
    ),
  )
})
