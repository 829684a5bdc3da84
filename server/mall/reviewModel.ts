import { stamp } from '../core/clock.ts'
import { goods, specText, typeByName } from './catalogue.ts'

interface Review {
  ProductId: string
  UserName: string
  UserPicture: string
  IsAnonymous: boolean
  Score: number
  CreationTime: string
  ProductSpecs: string
  ProductComment: string
  ImageUrl: string[]
  ShopReply: string
}

const people = ['小**明', '阿**丽', '吃**货', '老**王', '橙**子', '追**风']
const faces = ['woman-teacher', 'man-farmer', 'girl', 'boy', 'panda', 'fox']
/** Type of goods | texts of its reviews; the last one gets four stars. */
const verdicts = new Map<string, string[]>(
  `
手机配件|做工扎实，很有质感。|出差随身带着，轻便又省心。|功能和描述的一样，上手就会用。|很好用，就是说明书字太小了。
影音娱乐|周末在家用了一整天，体验很好。|外观耐看，朋友都问链接。|和描述完全一致，超出预期。|整体不错，要是再轻一点就更好了。
电脑办公|手感舒服，办公一整天也不累。|连接很稳，没有断过。|放在办公桌上很好看。|用着顺手，附的数据线有点短。
厨房电器|带去公司用，同事也跟着买了。|清洗方便，不占地方。|每天都在用，很实用。|好用，就是工作时有一点声音。
鞋靴|尺码标准，脚感舒服，走一天不累。|做工细致，没有异味。|防滑效果很好，下雨天也放心。|鞋子不错，鞋带稍微长了点。
服装|面料柔软，洗了几次没有变形。|尺码很准，穿着舒服。|版型好看，颜色也正。|衣服可以，线头稍微有一点。
箱包配饰|细节做得好，质感不错。|百搭，通勤出游都合适。|用了一周，轻便舒服。|质量可以，颜色比图片深一点。
新鲜水果|个头均匀，又甜又新鲜，没有坏果。|打开箱子就闻到果香，孩子很爱吃。|一个都没碰坏，吃完再来。|味道很好，有一个小的，客服马上补偿了。
休闲零食|好吃，一打开就停不下来。|独立包装，带去办公室很方便。|日期新鲜，口感很好。|好吃，就是分量再多点就好了。
粮油调味|味道纯正，家里老人也说好。|包装严实，没有漏。|日期很新，吃着放心。|东西不错，包装要是能重复封口就好了。
茶酒饮料|香气很足，入口顺滑。|招待客人很有面子。|周末来一杯，很满足。|口感不错，对我来说味道淡了点。
护肤彩妆|温和不刺激，用了两周很满意。|包装精致，送人也合适。|质地很好，朋友也来要链接。|好用，就是用得有点快。
洗护清洁|每天早晚都用，很舒服。|颜值高，放在洗手台上很好看。|家里人手一份，已经离不开了。|用着不错，要是送个收纳盒就好了。
家具家纺|实物比图片还好看，家里一下子温馨了。|当天就用上了，质感很好。|细节到位，家人也都喜欢。|很满意，就是包装拆起来费劲。
绿植花卉|到手很精神，养了一周状态很好。|包装保湿做得好，一点没伤到。|摆在窗边很好看，心情都变好了。|整体不错，希望附一张养护说明。
厨房用品|用起来顺手，很好清洗。|分量十足，质感很好。|厨房里最常用的就是它了。|好用，就是比想象中重一点。
运动户外|手感很好，和球友打了好几场。|耐用，弹性和手感都在线。|新手也容易上手。|质量不错，送的收纳袋薄了点。
母婴玩具|做工细，孩子很喜欢。|材质安全没有味道，用着放心。|送给侄女的生日礼物，她特别喜欢。|孩子喜欢，就是尺寸比想的小一点。
宠物用品|毛孩子一见就围过来了。|用了半个月，质量很稳。|给家里两只都买了，都很满意。|不错，快递盒有点压坏，东西没事。
`
    .trim()
    .split('\n')
    .map(row => row.split('|'))
    .map(([type, ...texts]): [string, string[]] => [typeByName.get(type)!, texts]),
)
const services = [
  '物流很快，第二天就到了。',
  '',
  '客服很耐心，有问必答。',
  '第二次回购了，会继续支持这家店。',
  '',
  '活动价入手，性价比很高。',
  '包装也很用心。',
]

/** Reviews of all goods. */
const reviews: Review[] = goods.flatMap((item, index) =>
  Array.from({ length: index % 9 === 8 ? 0 : 3 + (index % 5) * 4 }, (_, at) => {
    const seed = index * 5 + at * 7
    const said = verdicts.get(item.typeId)!
    const which = seed % said.length
    const [thing, ...around] = item.pictures[1].slice('/img/'.length, -'.svg'.length).split('+')
    return {
      ProductId: item.ProductId,
      UserName: people[seed % people.length],
      UserPicture: `/img/${faces[seed % faces.length]}.svg`,
      IsAnonymous: seed % 6 === 0,
      Score: which === said.length - 1 ? 4 : 5,
      CreationTime: stamp(Date.now() - (at + 1) * 1.7 * 86400000),
      ProductSpecs: specText(item.specs[seed % item.specs.length]),
      ProductComment: said[which] + services[at % services.length],
      // the product with other things of its picture
      ImageUrl: seed % 3 === 0 ? around.slice(seed % 2).map(other => `/img/${thing}+${other}.svg`) : [],
      ShopReply: seed % 8 === 0 ? '感谢您的支持，欢迎再次光临～' : '',
    }
  }),
)

/** What everybody can read of a review. */
export const reviewRecord = (review: Review) => ({
  UserName: review.UserName,
  UserPicture: review.UserPicture,
  IsAnonymous: review.IsAnonymous,
  Score: review.Score,
  CreationTime: review.CreationTime,
  ProductSpecs: review.ProductSpecs,
  ProductComment: review.ProductComment,
  ImagePath: review.ImageUrl,
  BusinessReply: review.ShopReply,
})

export const addReview = (review: Review) => void reviews.push(review)
/** The reviews of a product, the newest first. */
export const reviewsOf = (productId: string) =>
  reviews
    .filter(review => review.ProductId === productId)
    .sort((one, other) => other.CreationTime.localeCompare(one.CreationTime))
