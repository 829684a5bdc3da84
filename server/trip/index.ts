import type { Controller } from '../core/call.ts'
import type { TripHandlers } from './handlers.ts'
import { charging } from './charging.ts'
import { devices } from './devices.ts'
import { shopMeals } from './meals.ts'
import { orders } from './orders.ts'
import { riders, riderSignIn } from './riders.ts'
import { shops } from './shops.ts'
import { riderTopUps } from './topUps.ts'

export const tripHandlers: TripHandlers[] = [riders, shops, shopMeals, orders, riderTopUps, devices, charging]

/** What the app API does for the rental side. */
export const tripControllers: Controller[] = [riderSignIn]
