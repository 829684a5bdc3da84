import type { Call } from '../core/call.ts'

/** Handlers of the rental side by path. They get the rental token and answer its record of `data`. */
export type TripHandlers = Record<string, (call: Call, token: string) => unknown>
