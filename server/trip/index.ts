import type { Controller } from '../core/call.ts'
import type { TripHandlers } from './handlers.ts'
import { cabinetHandlers } from './cabinets.ts'
import { cards } from './cards.ts'
import { charging } from './charging.ts'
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

export const tripHandlers: TripHandlers[] = [
  riders,
  me,
  shops,
  shopMeals,
  orders,
  riderTopUps,
  riderWithdrawals,
  devices,
  vehicles,
  cabinetHandlers,
  charging,
  cards,
  help,
]

export { tripVideos } from './help.ts'
export { tripSite } from './me.ts'

/** What the app API does for the rental side. */
export const tripControllers: Controller[] = [riderSignIn]
