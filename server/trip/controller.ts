import type { Call } from '../core/call.ts'

/**
 * Handlers for requests to the rental side, by path. They get the rental token and return the `data` of the response.
 */
export type TripController = Record<string, (call: Call, token: string) => unknown>
