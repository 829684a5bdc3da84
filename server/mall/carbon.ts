import { type Account, perUser } from '../core/accounts.ts'
import { type Controller, paged, signedIn } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import type { Order } from './orderModel.ts'

interface CarbonRecord {
  ShopName: string
  CreationTime: string
  /** 1 used for an order, 2 refunded. */
  DeductionType: 1 | 2
  DeductionIntegralNum: number
  OrdersId: string
}

/** A carbon point is worth a cent. */
const carbon = perUser(() => ({ points: 800, records: [] as CarbonRecord[] }))

/** Uses points for an order, or refunds them. */
export function moveCarbon(account: Account, points: number, { ShopName, OrdersId }: Order) {
  const own = carbon(account)
  own.points += points
  own.records.unshift({
    ShopName,
    OrdersId,
    CreationTime: stamp(now()),
    DeductionType: points < 0 ? 1 : 2,
    DeductionIntegralNum: Math.abs(points),
  })
}

/**
 * The discount by points for each shop, up to a tenth of the price of its goods. Shops for which the user has chosen
 * them come first; for the others it is what they could still get.
 */
export function carbonCuts(account: Account, due: { cents: number; isWanted: boolean }[]) {
  let { points } = carbon(account)
  const cut = (cents: number) => Math.min(points, Math.floor(Math.max(0, cents) / 10))
  const wanted = due.map(({ cents, isWanted }) => {
    const taken = isWanted ? cut(cents) : 0
    points -= taken
    return taken
  })
  return due.map(({ cents, isWanted }, at) => (isWanted ? wanted[at] : cut(cents)))
}

export const carbonPoints: Controller = {
  'CarbonIntegral/IsCarbonIntegral': () => ({ IsCarbonIntegral: true }),
  'CarbonIntegral/GetCarbonIntegral': signedIn(call => ({ CarbonIntegral: carbon(call.user).points })),
  'CarbonIntegral/CarbonIntegralDeductionRecord': signedIn(call =>
    paged(
      carbon(call.user).records.filter(record => record.CreationTime.startsWith(call.text('month'))),
      call,
    ),
  ),
}
