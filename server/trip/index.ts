import type { Call, Controller } from '../core/call.ts'
import { riders, riderSignIn } from './riders.ts'

/** Handlers of the rental side by path. They get the rental token and answer its record of `data`. */
export type TripHandlers = Record<string, (call: Call, token: string) => unknown>

export const tripHandlers: TripHandlers[] = [riders]

/** What the app API does for the rental side. */
export const tripControllers: Controller[] = [riderSignIn]
