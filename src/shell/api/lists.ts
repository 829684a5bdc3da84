import { paths } from '../page/paths'
import type { List } from './doubts'

/** Where users see what they have sent or paid. The rental side has lists of its own. */
export const lists = {
  orders: { name: '我的订单', path: paths.orders, query: { isLook: 1 } },
  // what has come to it is listed one tap further
  balance: { name: '充值卡余额', path: paths.refillCards },
  membership: { name: '会员卡', path: paths.memberCards },
  cardBag: { name: '我的卡包', path: 'shopPage/member/cardbag' },
  level: { name: '推荐官', path: paths.partner },
  gifts: { name: '礼品券', path: paths.coupons, query: { ids: 1 } },
  exchanges: { name: '兑换记录', path: 'navPage/minPage/present' },
  withdrawals: { name: '提现审核', path: 'shopPage/minechildren/mineearnings', query: { ids: 1 } },
  bills: { name: '缴费记录', path: 'communityPage/lifepay/payrecord' },
  phones: { name: '话费充值记录', path: 'shopPage/thirdparty/chargelist' },
  fuelCards: { name: '油卡充值记录', path: 'shopPage/thirdparty/cheerlist' },
  flights: { name: '机票订单', path: 'navPage/ticket/order' },
  rides: { name: '行程', path: 'navPage/taking/takorder' },
  invoices: { name: '可开票行程', path: 'navPage/taking/invoice' },
  posts: { name: '动态', path: paths.person },
  videos: { name: '视频', path: paths.person },
  // nobody sees these again
  tickets: { name: '电影票' },
  complaints: { name: '投诉' },
} satisfies Record<string, List>
