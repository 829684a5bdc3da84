/*
 * Turns a table of sample rows into videos with likes, goods, places and dated comments, and later
 * lets bots answer what users write. seedVideos needs the accounts, goods, shops and meals to be
 * filled already, because the rows refer to them by name. It replays each row's talk from the
 * oldest line on, since addLine finds the thread of a reply among the comments added so far.
 * replyToVideoComment works afterwards, on single new comments, and shares only the comment model
 * with the seeding.
 */
import { type Account, accounts } from '../core/accounts.ts'
import { later, now } from '../core/clock.ts'
import { clip } from '../core/files.ts'
import { goods } from '../mall/catalogue.ts'
import { meals } from '../mall/meals.ts'
import { nearbyShops } from '../mall/nearby.ts'
import { addNotice } from '../shell/notices.ts'
import { sendCounts } from '../shell/sockets.ts'
import { bots } from './people.ts'
import {
  addComment,
  addReply,
  addVideo,
  Audit,
  followedBy,
  type Video,
  type VideoComment,
  type VideoReply,
} from './videoModel.ts'

// The videos that the feed begins with, and the replies of the bots.

interface SeedVideo {
  /**
   * The name that clip() turns into the file's name.
   */
  clip: string
  /**
   * Must be the UserName of an existing account, as the lookup has no fallback.
   */
  by: string
  /**
   * Fractions give hours: 0.1 is 2.4 hours before the start.
   */
  daysAgo: number
  text: string
  /** The beginnings of the goods' names. */
  goods?: string[]
  /** The name of a shop or a set meal. */
  place?: string
  /**
   * Added to the likes of real accounts, which seedVideos chooses itself.
   */
  likes: number
  /**
   * Passed when left out, unlike in addVideo, where a new video waits.
   */
  audit?: Video['audit']
  remark?: string
  /** "陈师傅：…" for a comment, "林晓晓→陈师傅：…" for a reply; the oldest first. */
  talk?: string[]
}

/**
 * The position of a row matters: it takes part in choosing who likes the video. The order in the
 * feed comes from daysAgo instead.
 */
const seedRows: SeedVideo[] = [
  {
    clip: 'sunset-dolphins',
    by: '林晓晓',
    daysAgo: 0.1,
    text: '大梅沙的落日，帆船旁边跳出一群海豚！下班出发，刚好赶上最后二十分钟的粉色天空。',
    goods: ['防晒太阳镜', '轻步速干运动短裤', '海南老椰子'],
    likes: 2386,
    talk: [
      '陈师傅：真有海豚？我在这儿住了二十年都没见过',
      '林晓晓→陈师傅：运气好，等了四十分钟',
      '陈师傅→林晓晓：下次带上我的望远镜',
      '苏念：这个颜色太绝了，想画下来',
      '孟凡：骑车过去要多久？',
      '林晓晓→孟凡：从福田慢慢骑，两个小时',
      '许一诺：第三次跳起来的时候我喊出声了',
      '何老师：给孩子们看了，全班都在数有几只',
      '安然：声音也好听，当闹钟了',
      'Kevin：镜头好稳，用的三脚架吗',
      '欧阳静：周末就去，求带',
    ],
  },
  {
    clip: 'hot-pot',
    by: '欧阳静',
    daysAgo: 0.3,
    text: '咕嘟咕嘟，今晚就吃鸳鸯锅',
    goods: ['铸铁珐琅锅'],
    place: '老街重庆火锅',
    likes: 1542,
    talk: ['周大海：毛肚七上八下，别煮老了', '欧阳静→周大海：记住了，八秒起锅', '小明：我在家门口就闻到了'],
  },
  {
    clip: 'cat-and-wool',
    by: '苏念',
    daysAgo: 0.6,
    text: '毛线球：这一局算我赢',
    goods: ['深海小鱼干', '实木宠物小屋'],
    place: '喵星人驿站',
    likes: 5210,
    talk: ['许一诺：哈哈哈它顶着球的样子', '安然：想养猫的心又动了', '苏念→安然：来我家先试养半天'],
  },
  {
    clip: 'coffee-heart',
    by: '周大海',
    daysAgo: 1.1,
    text: '拉花拉出一颗心，早安。奶泡打到六十度，细得像绸缎，先高后低，手腕轻轻一收，心就出来了。练了三个月，倒掉的牛奶够全家喝一年。现在每天早上给自己做一杯，再出门跑步。想学的朋友周六上午来店里，我请第一杯，第二杯你来拉。失败也没关系，喝下去都是一样香。',
    goods: ['手冲挂耳咖啡'],
    place: '手冲咖啡双杯',
    likes: 876,
    talk: ['Kevin：周六我来！', '周大海→Kevin：十点，别空腹'],
  },
  {
    clip: 'scooter-day-and-night',
    by: '林晓晓',
    daysAgo: 1.6,
    text: '从白天骑到夜里，带狗子兜风',
    goods: ['羊毛混纺围巾', '狗狗磨牙棒'],
    likes: 1208,
    talk: ['陈师傅：电池换过了吧？别骑到半路没电', '何老师：头盔戴得很标准，表扬'],
  },
  {
    clip: 'birthday-cake',
    by: '许一诺',
    daysAgo: 2.2,
    text: '一层一层，许个愿再吹蜡烛',
    goods: ['丹东99草莓'],
    place: '六寸草莓奶油蛋糕',
    likes: 945,
    talk: ['苏念：生日快乐！许了什么愿？', '许一诺→苏念：把城里的面包店吃完'],
  },
  {
    clip: 'battery-swap',
    by: '陈师傅',
    daysAgo: 2.9,
    text: '没电不用等，换一块就走',
    likes: 633,
    talk: ['孟凡：比充电快多了'],
  },
  {
    clip: 'rainy-window',
    by: '安然',
    daysAgo: 3.7,
    text: '下雨的晚上，在窗上画颗心',
    goods: ['全自动晴雨伞', '室内绿植盆栽'],
    place: '豆蔻手冲咖啡',
    likes: 1731,
    talk: ['林子墨：雨声可以听一整晚'],
  },
  {
    clip: 'sushi-belt',
    by: 'Kevin',
    daysAgo: 4.5,
    text: '等等，这盘寿司好像在看我',
    goods: ['东北五常大米', '桂花米酒', '深海小鱼干'],
    likes: 3092,
    talk: ['苏念：那是我家猫！！'],
  },
  {
    clip: 'fireworks',
    by: '小明',
    daysAgo: 5.2,
    text: '今晚的烟花，有一颗是心',
    goods: ['低醇甜白起泡酒'],
    place: '珠江夜烧烤',
    likes: 214,
    talk: ['林晓晓：看到了看到了，第七颗！', '林小月：下次叫上我'],
  },
  {
    clip: 'flower-opens',
    by: '安然',
    daysAgo: 7,
    text: '浇浇水，等一朵花开',
    goods: ['室内绿植盆栽', '郁金香种球'],
    likes: 688,
  },
  {
    clip: 'headphones-unboxed',
    by: '孟凡',
    daysAgo: 9,
    text: '拆开盒子，把音乐放出来',
    goods: ['朔贝数码头戴式无线降噪耳机', '便携蓝牙音箱'],
    likes: 402,
    talk: ['Kevin：降噪怎么样？', '孟凡→Kevin：地铁上基本听不见报站，小心坐过'],
  },
  {
    clip: 'barbecue',
    by: '欧阳静',
    daysAgo: 12,
    text: '炭火正旺，翻个面刷点酱',
    goods: ['黑珍珠海虾'],
    place: '夜宵烤串双人餐',
    likes: 1117,
    talk: ['周大海：这个点看，太残忍了'],
  },
  {
    clip: 'morning-run',
    by: '小明',
    daysAgo: 0.05,
    text: '樱花路晨跑，被狗子超了',
    goods: ['轻弹缓震跑步鞋', '速干运动T恤'],
    place: '力点健身房',
    likes: 0,
    audit: Audit.WAITING,
  },
  {
    clip: 'above-the-clouds',
    by: '小明',
    daysAgo: 3,
    text: '开小飞机，穿过云做的圈',
    goods: ['四轮静音行李箱'],
    likes: 0,
    audit: Audit.REFUSED,
    remark: '画面里有未获授权的标志，请修改后重新上传',
  },
  {
    clip: 'dog-haircut',
    by: '小明',
    daysAgo: 16,
    text: '刚剪完，一个喷嚏全白剪',
    place: '毛球宠物生活馆',
    likes: 96,
    audit: Audit.TAKEN_DOWN,
    remark: '背景音乐的授权已到期',
    talk: ['苏念：哈哈哈哈店员要哭了'],
  },
]

const MINUTE = 60000

/**
 * A shop wins when a shop and a meal share the name. Without a name or a match the result is
 * undefined, which means no linked place.
 */
function placeBy(name?: string): Video['place'] {
  const shop = nearbyShops.find(({ ShopName }) => ShopName === name)
  const meal = meals.find(({ ProductName }) => ProductName === name)
  if (shop) return { type: 1, id: shop.ShopId, name: shop.ShopName }
  return meal && { type: 2, id: meal.ProductId, name: meal.ProductName }
}

/** Adds a comment, or a reply under the newest comment in which its addressee takes part. */
function addLine(video: Video, who: Account, whom: Account | undefined, words: string, time: number) {
  // Comments stand newest first, so find returns the latest thread. In the first video '陈师傅→林晓晓'
  // finds the comment by 陈师傅, because 林晓晓 has already replied there.
  const comment = video.comments.find(
    ({ author, replies }) => author === whom || replies.some(reply => reply.author === whom),
  )
  // A reply whose addressee has no thread yet becomes a comment of its own. In a thread, the
  // addressee is noted only when he isn't the author of the comment, as VideoReply.answered asks.
  if (!whom || !comment) addComment(video, who, words, time)
  else addReply(comment, who, words, comment.author === whom ? undefined : whom, time)
}

/** Fills the feed, and lets the seed accounts follow each other. */
export function seedVideos() {
  // Names are the keys here, so of two accounts with the same name the later one is used.
  const byName = new Map(accounts.map(account => [account.UserName, account]))
  const everybody = [...byName.values()]
  // What remains in rest is likes, audit and remark, whose names are the same in Video.
  seedRows.forEach(({ clip: name, by, daysAgo, text, goods: names = [], place, talk = [], ...rest }, index) => {
    const time = now() - daysAgo * 86400000
    // Videos that aren't public get no likes from accounts.
    const isShown = (rest.audit ?? Audit.PASSED) === Audit.PASSED
    // The order of the fields matters: rest comes last, so a row's own audit replaces the PASSED
    // above it. The likers are about a third of the accounts, fixed by phone number and row: a
    // number ending the sum with remainder 2 after division by 3 likes the video, so each row gets
    // a different group and every start the same one.
    const video = addVideo({
      author: byName.get(by)!,
      time,
      text,
      file: `files/${clip(name)}`,
      audit: Audit.PASSED,
      products: names.map(start => goods.find(({ ProductName }) => ProductName.startsWith(start))!.ProductId),
      place: placeBy(place),
      likers: new Set(isShown ? everybody.filter(({ UserPhone }) => (Number(UserPhone) + index) % 3 === 2) : []),
      ...rest,
    })
    // Spreads the talk without reaching the future. The first video is 144 minutes old and has 11
    // lines, so the pause is 144 / 12 = 12 minutes and the last line is 12 minutes old. With 3
    // lines in 432 minutes the share would be 108, and the limit of 17 applies.
    const pause = Math.min(17 * MINUTE, (now() - time) / (talk.length + 1))
    talk.forEach((line, step) => {
      // The first '：' ends the names, so later ones stay in the words. Without '→' whom is
      // undefined, and so is its account, which makes the line a comment.
      const [, who, whom, words] = /^(.+?)(?:→(.+?))?：(.+)$/.exec(line)!
      addLine(video, byName.get(who)!, byName.get(whom), words, time + (step + 1) * pause)
    })
  })

  // Each bot follows those 1, 3 and 4 places further on; the remainder wraps round at the end of
  // the list.
  bots.forEach((one, at) => {
    for (const step of [1, 3, 4]) followedBy(one).add(bots[(at + step) % bots.length])
  })
  // 林晓晓 is in both lists below, so she and this account follow each other.
  const me = byName.get('小明')!
  for (const name of ['林晓晓', '苏念', '周大海']) followedBy(me).add(byName.get(name)!)
  for (const name of ['林晓晓', '林小月', '孟凡', '安然']) followedBy(byName.get(name)!).add(me)
}

const replyTexts = ['谢谢喜欢～', '哈哈，被你发现了！', '下次拍的时候叫你。', '好问题，我再拍一条说说。']
/**
 * Shared by all videos, so the texts take turns across the whole feed and start again after the
 * fourth.
 */
let used = 0

/** Bots reply to comments on their videos and to replies. */
export function replyToVideoComment(video: Video, comment: VideoComment, { author, answered }: VideoReply) {
  // Finds who was spoken to: the person named in the reply, else the author of the comment.
  // Someone who writes a comment, or adds to his own, speaks to the author of the video.
  const to = answered ?? (comment.author === author ? video.author : comment.author)
  // Nobody answers himself, and real users aren't spoken for.
  if (to === author || !bots.includes(to)) return
  later(5000, () => {
    const words = replyTexts[used++ % replyTexts.length]
    // Calls addReply directly, so a bot's answer doesn't set off another one.
    addReply(comment, to, words, comment.author === author ? undefined : author)
    addNotice(author.UserId, 0, '视界', `${to.UserName}：${words}`)
    sendCounts()
  })
}
