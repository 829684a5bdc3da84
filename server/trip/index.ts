/*
 * Gathers the handlers of the rental side into one list and passes on its two Hono apps. The rider
 * sign-in stays apart because it is a Controller of the app API, not a TripController. Loading
 * this module also loads charging.ts and devices.ts, which add their admin groups as they load.
 */
import type { Controller } from '../core/call.ts'
import { cabinetController } from './cabinets.ts'
import { cards } from './cards.ts'
import { charging } from './charging.ts'
import type { TripController } from './controller.ts'
import { devices } from './devices.ts'
import { help } from './help.ts'
import { me } from './me.ts'
import { shopMeals } from './meals.ts'
import { orders } from './orders.ts'
import { riders, riderSignIn } from './riders.ts'
import { shops } from './shops.ts'
import { riderTopUps } from './topUps.ts'
import { vehicles } from './vehicles.ts'
import { riderWithdrawals } from './withdrawals.ts'

export const rentalControllers: TripController[] = [
  riders,
  me,
  shops,
  shopMeals,
  orders,
  riderTopUps,
  riderWithdrawals,
  devices,
  vehicles,
  cabinetController,
  charging,
  cards,
  help,
]

export { tripVideos } from './help.ts'
export { tripSite } from './me.ts'

/** Controllers of the app API that belong to the rental side. */
export const tripControllers: Controller[] = [riderSignIn]
