import { type Account, perUser } from './accounts.ts'
import { now, stamp } from './clock.ts'
import { PointKind, promisePoints } from './points.ts'

interface Task {
  /** The icon with its colour, as in the file names of pictures. */
  icon: string
  text: string
  button: string
  kind: PointKind
  points: number
  /** How often it counts on one day, 0 without limit. */
  most: number
}

/** The tasks by `TaskName`, in the order of the list. */
export const tasks = {
  逛商城: {
    icon: 'shopping-bag-2-fill!ff5c4d',
    text: '浏览商品满20秒，得10 M力值',
    button: '去逛逛',
    kind: PointKind.BROWSING,
    points: 10,
    most: 1,
  },
  分享商品: {
    icon: 'share-forward-fill!2d6cdf',
    text: '把喜欢的商品分享给好友，得5 M力值',
    button: '去分享',
    kind: PointKind.RECOMMENDING,
    points: 5,
    most: 1,
  },
  发布圈子: {
    icon: 'camera-2-fill!12a5a5',
    text: '发布一条圈子动态，得5 M力值',
    button: '去发布',
    kind: PointKind.SOCIAL,
    points: 5,
    most: 1,
  },
  圈子点赞: {
    icon: 'thumb-up-2-fill!f0607c',
    text: '为圈子动态点赞，每次得1 M力值',
    button: '去点赞',
    kind: PointKind.SOCIAL,
    points: 1,
    most: 3,
  },
  圈子评论: {
    icon: 'chat-2-fill!22b573',
    text: '评论圈子动态，每次得2 M力值',
    button: '去评论',
    kind: PointKind.SOCIAL,
    points: 2,
    most: 3,
  },
  发布视界视频: {
    icon: 'video-camera-fill!8a63f2',
    text: '发布一个视界短视频，得10 M力值',
    button: '去发布',
    kind: PointKind.SOCIAL,
    points: 10,
    most: 1,
  },
  视界点赞: {
    icon: 'heart-fill!ff5c4d',
    text: '为视界短视频点赞，每次得1 M力值',
    button: '去点赞',
    kind: PointKind.SOCIAL,
    points: 1,
    most: 3,
  },
  视界评论: {
    icon: 'message-3-fill!f59a23',
    text: '评论视界短视频，每次得2 M力值',
    button: '去评论',
    kind: PointKind.SOCIAL,
    points: 2,
    most: 3,
  },
  购买商品: {
    icon: 'shopping-cart-2-fill!ff5c4d',
    text: '确认收货后，每消费1元得1 M力值',
    button: '去购买',
    kind: PointKind.PURCHASE,
    points: 0,
    most: 0,
  },
  评价已购商品: {
    icon: 'edit-3-fill!2d6cdf',
    text: '每评价一笔订单，得5 M力值',
    button: '去评价',
    kind: PointKind.REVIEW,
    points: 5,
    most: 0,
  },
  邀请会员卡: {
    icon: 'vip-2-fill!8a63f2',
    text: '好友通过您的邀请码开通会员卡，得20 M力值',
    button: '去邀请',
    kind: PointKind.HELPING,
    points: 20,
    most: 0,
  },
  邀请充值卡: {
    icon: 'bank-card-fill!f59a23',
    text: '好友通过您的邀请码购买充值卡，得20 M力值',
    button: '去邀请',
    kind: PointKind.HELPING,
    points: 20,
    most: 0,
  },
  邀请推荐官加盟: {
    icon: 'medal-fill!f59a23',
    text: '好友通过您的邀请码加盟推荐官，得100 M力值',
    button: '去邀请',
    kind: PointKind.SALES,
    points: 100,
    most: 0,
  },
  邀请商家入驻: {
    icon: 'store-fill!22b573',
    text: '您邀请的商家入驻成功，得200 M力值',
    button: '去邀请',
    kind: PointKind.SALES,
    points: 200,
    most: 0,
  },
} satisfies Record<string, Task>
export type TaskName = keyof typeof tasks

const doneOn = perUser(() => ({ day: '', things: new Set<string>() }))

/** What a user has done today, as task names with ids. */
function doneToday(account: Account) {
  const done = doneOn(account)
  const day = stamp(now()).slice(0, 10)
  if (done.day !== day) Object.assign(done, { day, things: new Set() })
  return done.things
}

export const timesDone = (account: Account, name: TaskName) =>
  [...doneToday(account)].filter(thing => thing.startsWith(`${name} `)).length

/**
 * Records that a user has done a task, which gives him points to collect. The same id counts once a day, so that repeated
 * likes of one post give no more points. Returns whether it counted.
 */
export function didTask(account: Account, name: TaskName, id: string | number = '', points = tasks[name].points) {
  const done = doneToday(account)
  const { kind, most } = tasks[name]
  if (done.has(`${name} ${id}`) || (most && timesDone(account, name) >= most)) return false
  done.add(`${name} ${id}`)
  promisePoints(account, points, kind)
  return true
}
