import type { List } from '@/shell/api/doubts'
import { type Rental, rentals } from '@/shell/rental/rentals'
import { riderId } from '@/shell/rental/riderSession'
import { BIKE } from './order'

const RECORDS = 'trip/pages/give_frequency_records/give_frequency_records'
const GIVEN = '转赠记录'

/** Where a rider sees what he has sent or paid. Both generations of pages list the same. */
export function riderLists({ pages }: Rental = rentals.newer) {
  const rider = String(riderId())
  return {
    topUps: { name: '充值记录', path: pages.topUps, rider },
    withdrawals: { name: '提现记录', path: pages.withdrawals, rider },
    orders: (dtype: number) => ({
      name: dtype === BIKE ? '电动车订单' : '电池订单',
      path: pages.orders,
      query: { current: dtype },
      rider,
    }),
    memberCards: { name: '会员卡订单', path: rentals.newer.pages.orders, rider },
    energy: { name: '能量卡充值记录', path: 'trip/subPackages/Recharge_records/Recharge_records', rider },
    swaps: { name: '购买记录', path: RECORDS, rider },
    givenSwaps: { name: GIVEN, path: RECORDS, query: { title: GIVEN }, rider },
  } satisfies Record<string, List | ((dtype: number) => List)>
}
