import type { Reader } from '@/shell/api/record'

/** How somebody stands to the user, as servers number it. */
export const CAN_BE_ASKED = 0
export const FRIENDS = [1, 2]
/** Nobody has the phone number. */
export const NOBODY = 3
/** No number of the servers: he was asked just now. */
export const ASKED = 99

/** Where a server doesn't say, nothing is offered. */
export const friendState: Reader<number> = sent => (sent || sent === 0 ? Number(sent) : NaN)
