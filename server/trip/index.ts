import type { Controller } from '../core/call.ts'
import type { TripHandlers } from './handlers.ts'
import { riders, riderSignIn } from './riders.ts'

export const tripHandlers: TripHandlers[] = [riders]

/** What the app API does for the rental side. */
export const tripControllers: Controller[] = [riderSignIn]
