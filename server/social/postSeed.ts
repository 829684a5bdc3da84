import { type Account, accounts, addAccount } from '../core/accounts.ts'
import { later, now } from '../core/clock.ts'
import { clip } from '../core/files.ts'
import { addNotice } from '../shell/notices.ts'
import { sendCounts } from '../shell/sockets.ts'
import { bots } from './people.ts'
import { addComment, addPost, type Post, postsOf } from './postModel.ts'

// The posts that the circle begins with, and the replies of the bots.

const places = {
  大梅沙海滨公园: ['盐田区盐梅路9号', 114.3053, 22.5953],
  深圳湾公园: ['南山区滨海大道辅路', 113.9503, 22.5175],
  莲花山公园: ['福田区红荔路6030号', 114.0585, 22.5544],
  梧桐山风景区: ['罗湖区望桐路2076号', 114.2136, 22.5806],
  东门老街: ['罗湖区解放路', 114.1206, 22.5465],
  华侨城创意园: ['南山区锦绣北街2号', 113.9878, 22.5398],
  福华路骑行店: ['福田区福华路218号', 114.056, 22.5342],
  蛇口渔港: ['南山区望海路', 113.9108, 22.4815],
} as const

interface SeedPost {
  by: string
  daysAgo: number
  text?: string
  /** Names of drawn pictures, or of a clip with its size. */
  pictures?: string
  video?: [name: string, width: number, height: number]
  at?: keyof typeof places
  likes: number
  /** "陈师傅：…" for a comment, "林晓晓→陈师傅：…" for a reply; the oldest first. */
  talk?: string[]
}

const seedRows: SeedPost[] = [
  {
    by: '林晓晓',
    daysAgo: 0.12,
    text: '大梅沙骑行打卡成功！\n日落前半小时到最好，海风不大，天空是粉色的。',
    pictures: 'coast:woman-biking-light+palm-tree+palm-tree coast:tropical-drink+palm-tree',
    at: '大梅沙海滨公园',
    likes: 23,
    talk: [
      '陈师傅：电池还够吗？海边也有换电柜，扫码就能换',
      '林晓晓→陈师傅：换过啦，一分钟搞定',
      '苏念：这颜色太绝了，下周带上我！',
      '林晓晓→苏念：好呀，周六下午三点出发',
      '小明：照片用手机拍的吗？好清楚',
      '孟凡：请问从福田骑过去要多久？',
      '林晓晓→孟凡：慢慢骑两个小时，中间有段坡',
      '何老师：收藏了，周末带孩子们去',
    ],
  },
  {
    by: '苏念',
    daysAgo: 0.4,
    text: '毛线球：这一局算我赢。',
    video: ['cat-and-wool', 432, 768],
    likes: 17,
    talk: ['许一诺：哈哈哈它顶着球的样子', '安然：想养猫的心又动了', '苏念→安然：来我家先试养半天'],
  },
  {
    by: '小明',
    daysAgo: 0.7,
    text: '第一次自己换电池，比想象中简单。下班路上风很舒服。',
    pictures: 'street:motor-scooter+ferris-wheel+red-paper-lantern',
    at: '福华路骑行店',
    likes: 9,
    talk: ['陈师傅：下次来店里，给你看看刹车', '小明→陈师傅：好的陈师傅，周末就去'],
  },
  {
    by: '许一诺',
    daysAgo: 1.1,
    text: '面包店地图更新到第九家！每一家都选了最想再吃一次的那个。',
    pictures:
      'room:croissant+hot-beverage room:baguette-bread+teapot room:doughnut+hot-beverage room:cookie+glass-of-milk room:shortcake+strawberry room:pancakes+honey-pot room:bagel+potted-plant room:cupcake+bouquet room:pie+teapot',
    at: '华侨城创意园',
    likes: 19,
    talk: ['欧阳静：第五张是哪家？', '许一诺→欧阳静：创意园南门进去左手边，下午三点出炉', 'Kevin：可颂，永远的可颂'],
  },
  {
    by: '何老师',
    daysAgo: 1.8,
    text: '孩子们今天问我：为什么要读诗？\n我说，你们还记得上周骑车看到的那片海吗？当时大家都说“哇”，然后就不知道说什么了。诗，就是“哇”后面的那句话。\n放学的时候，有个孩子跑回来告诉我，她想好了：海是把天空折起来，又慢慢打开。\n教书二十年，还是会被这样的瞬间打动。',
    likes: 21,
    talk: [
      '林子墨：“把天空折起来”，写得真好',
      '林小月：想回去重新上一次语文课',
      '周大海：何老师，周末读书会还有位置吗？',
    ],
  },
  {
    by: '欧阳静',
    daysAgo: 2.5,
    text: '番茄炒蛋，先放蛋还是先放番茄？按这个做，零失败。',
    video: ['course-egg-and-tomato', 640, 360],
    likes: 12,
    talk: [
      'Kevin：今晚就做，成败在此一举',
      '欧阳静→Kevin：记得最后放糖',
      'Kevin→欧阳静：成功了！！！',
      '孟凡：糖？？？',
    ],
  },
  {
    by: '陈师傅',
    daysAgo: 3.2,
    text: '降温了，电池放在室内充电，充满就拔。路过店里可以免费打气。',
    at: '福华路骑行店',
    likes: 14,
  },
  {
    by: '安然',
    daysAgo: 4.1,
    text: '阳台上的郁金香开了第一朵。去年秋天埋下去的时候，完全没想到是这个颜色。',
    pictures:
      'park:tulip+potted-plant room:potted-plant+books park:sunflower+deciduous-tree park:cherry-blossom+seedling',
    likes: 15,
    talk: ['何老师：明年送我几颗种球吧', '安然→何老师：给您留着'],
  },
  {
    by: '周大海',
    daysAgo: 5.3,
    text: '晨跑第 100 天。被一只狗超了，它还回头看了我一眼。',
    video: ['morning-run', 432, 768],
    at: '深圳湾公园',
    likes: 18,
    talk: ['孟凡：狗：就这？', '小明：一百天，厉害！', '周大海→小明：明天六点，湾区见？'],
  },
  {
    by: '小明',
    daysAgo: 6.4,
    text: '周末的莲花山，风筝比人多。',
    pictures: 'park:kite+evergreen-tree+deciduous-tree park:dog+deciduous-tree park:balloon+evergreen-tree',
    at: '莲花山公园',
    likes: 11,
    talk: ['林晓晓：第二张的狗狗好可爱', '林小月：下次叫我！'],
  },
  {
    by: 'Kevin',
    daysAgo: 7.2,
    text: '学做饭第 12 天：咖喱糊了，但是盘子很好看。',
    pictures: 'room:curry-rice+teapot',
    likes: 8,
    talk: ['欧阳静：火太大了，下次加半碗水'],
  },
  {
    by: '孟凡',
    daysAgo: 8.6,
    text: '周三晚上羽毛球，缺两个人，会发球就行。体育中心 3 号场，七点到九点。',
    likes: 6,
    talk: ['周大海：我来', '小明：算我一个', '孟凡→小明：好，记得带水'],
  },
  {
    by: '林子墨',
    daysAgo: 10.1,
    text: '渔港的傍晚。',
    pictures:
      'coast:sailboat+palm-tree coast:fishing-pole+sailboat coast:shrimp+fish coast:camera+palm-tree coast:anchor+sailboat coast:crab+palm-tree',
    at: '蛇口渔港',
    likes: 22,
    talk: ['苏念：第一张能发我原图吗？想画下来', '林子墨→苏念：晚上发你'],
  },
  {
    by: '林小月',
    daysAgo: 11.5,
    text: '烟花！有一颗是心形的，你们看到了吗？',
    video: ['fireworks', 432, 768],
    likes: 16,
    talk: ['小明：看到了，在江边'],
  },
  {
    by: '林晓晓',
    daysAgo: 13,
    text: '给自行车换了新坐垫，屁股说谢谢。',
    pictures: 'street:bicycle+wrench',
    likes: 10,
    talk: ['陈师傅：高度再调低两公分更舒服'],
  },
  {
    by: '周大海',
    daysAgo: 15.4,
    text: '在家也能冲一杯像样的咖啡：水温 92 度，粉水比 1:15，慢慢来。',
    pictures: 'room:hot-beverage+teapot+books room:teapot+potted-plant',
    likes: 13,
  },
  {
    by: '苏念',
    daysAgo: 17.2,
    text: '画了三天，终于把橘猫画得像橘猫了。',
    pictures: 'room:framed-picture+artist-palette',
    likes: 12,
    talk: ['安然：背景的绿好舒服'],
  },
  {
    by: '小明',
    daysAgo: 19.8,
    text: '搬来深圳两个月，终于分得清科技园的南区和北区了。',
    likes: 7,
    talk: ['Kevin：我花了一年'],
  },
  {
    by: '孟凡',
    daysAgo: 21.3,
    text: '梧桐山登顶！腿已经不是自己的了。',
    pictures: 'park:person-climbing+evergreen-tree park:camping+evergreen-tree',
    at: '梧桐山风景区',
    likes: 14,
  },
  {
    by: '欧阳静',
    daysAgo: 23.6,
    text: '东门老街的牛肉面，老板说汤底熬了八个小时。我信。',
    pictures: 'street:steaming-bowl+red-paper-lantern',
    at: '东门老街',
    likes: 11,
    talk: ['许一诺：加辣吗？', '欧阳静→许一诺：加两勺'],
  },
  { by: '安然', daysAgo: 26, text: '雨天适合浇花吗？不适合。适合听雨。', video: ['rainy-window', 432, 768], likes: 9 },
  { by: '何老师', daysAgo: 28.5, text: '春游照片整理好了，家长群里下载。孩子们的笑脸比花好看。', likes: 12 },
]

const likerNames = '赵一凡,何田田,周野,吴桐,沈青,陆小满,秦朗,叶知秋,唐果,方圆,江北,白露'

const MINUTE = 60000
const DAY = 1440 * MINUTE

/** Fills the circle. The accounts that it names must exist already. */
export function seedPosts() {
  const byName = new Map(accounts.filter(({ hasProfile }) => hasProfile).map(account => [account.UserName, account]))
  const others = likerNames
    .split(',')
    .map((UserName, at) => addAccount(`138000000${30 + at}`, { UserName, UserPicture: '', hasProfile: true }))
  const everybody = [...byName.values(), ...others]

  seedRows.forEach(({ by, daysAgo, text, pictures = '', video, at, likes, talk = [] }, index) => {
    const time = now() - daysAgo * DAY
    const [name, width = 0, height = 0] = video ?? []
    const [address, longitude, latitude] = at ? places[at] : ['', 114.0579, 22.5431]
    const post = addPost({
      author: byName.get(by)!,
      time,
      text,
      isVideo: !!video,
      files: name
        ? [`files/${clip(name)}`]
        : pictures
            .split(' ')
            .filter(Boolean)
            .map(picture => `img/${picture}.svg`),
      width,
      height,
      place: at ? `广东省深圳市${address}zxx深圳市·${at}` : '',
      longitude,
      latitude,
      shares: likes % 7,
      likers: Array.from({ length: likes }, (_, step) => everybody[(index * 5 + step) % everybody.length]),
    })
    const pause = Math.min(23 * MINUTE, (now() - time) / (talk.length + 1))
    talk.forEach((line, step) => {
      const [, who, whom, words] = /^(.+?)(?:→(.+?))?：(.+)$/.exec(line)!
      addComment(post, byName.get(who)!, words, byName.get(whom), time + (step + 1) * pause)
    })
  })
}

const comments = ['看着就开心～', '下次叫上我！', '羡慕了，周末也想去走走。', '这个可以有！']
const replies = ['哈哈，谢谢！', '好呀，下次一起。', '嗯嗯，我也这么想。', '记下了，回头告诉你。']
let used = 0
const next = (texts: string[]) => texts[used++ % texts.length]

/** A bot comments on a post, and the addressee gets a notice. */
function comment(post: Post, bot: Account, to: Account, text: string) {
  addComment(post, bot, text, to === post.author ? undefined : to)
  addNotice(to.UserId, 0, `${bot.UserName}在圈子里回复了您`, text)
  sendCounts()
}

/** Bots like and comment on a new post. */
export function reactToPost(post: Post) {
  const [first, second] = bots.filter(one => one !== post.author)
  later(4000, () => post.likers.unshift(first))
  later(9000, () => {
    post.likers.unshift(second)
    comment(post, first, post.author, next(comments))
  })
}

/** Bots reply to comments on their posts and to replies. */
export function replyToComment(post: Post, by: Account, to = post.author) {
  if (to !== by && bots.includes(to)) later(5000, () => comment(post, to, by, next(replies)))
}

const welcomed = new Set<Account>()
/** A bot comments on a user's latest post when he opens the circle for the first time. */
export function greetReader(reader: Account) {
  const [latest] = postsOf(reader)
  if (!latest || welcomed.has(reader)) return
  welcomed.add(reader)
  later(8000, () => comment(latest, bots[0], reader, next(comments)))
}
