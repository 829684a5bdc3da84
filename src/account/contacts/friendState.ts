import type { Reader } from '@/shell/api/record'

/** What a person is to the user, by the server's numbers. */
export const CAN_BE_ASKED = 0
export const FRIENDS = [1, 2]
/** The phone number has no account. */
export const NOBODY = 3
/** Only in the app: the user has just sent a request. */
export const ASKED = 99

/** NaN when the server sends nothing, so that no button is shown. */
export const friendState: Reader<number> = sent => (sent || sent === 0 ? Number(sent) : NaN)
