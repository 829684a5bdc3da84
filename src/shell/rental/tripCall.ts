import { record, text } from '../api/record'
import { refusal } from '../api/refused'
import { renewAfter, renewedInVain, renewIfOld } from './riderLogin'
import { useTrips } from './riderSession'
import { sendToTrip, type TripAnswer, type TripRequest } from './tripRequest'

export interface TripOptions extends TripRequest {
  /** The message when the server refuses without a reason. */
  refused?: string
  /** Never sent again: a refusal is only followed by a new token, for the next try. */
  isCommand?: boolean
  /** A refusal is an answer, and has nothing to do with the token. */
  isFinal?: boolean
}

/** Sends a request; use `tripCall` for its data. A refused question is sent once more with a new token. */
export async function $http<T = unknown>(
  path: string,
  data: Record<string, unknown> = {},
  options: TripOptions = {},
): Promise<TripAnswer<T>> {
  await renewIfOld()
  const { token } = useTrips()
  const answer = await sendToTrip<T>(path, data, options)
  if (answer.ok || options.isFinal) return answer
  const isRenewed = renewAfter(token)
  if (options.isCommand || !(await isRenewed)) return answer
  const next = await sendToTrip<T>(path, data, options)
  if (!next.ok) renewedInVain()
  return next
}

/**
 * Calls the rental side as `call` does the app API: resolves with the data of the response, to be read by a record, and
 * throws a `Refused` when the server says no. Only for queries, since a refused call is repeated with a new token.
 */
export async function tripCall(path: string, fields?: Record<string, unknown>, options?: TripOptions) {
  const { ok, msg, data } = await $http<unknown>(path, fields, options)
  if (!ok) throw refusal(msg || options?.refused)
  return data
}

/** Sends a command, which is never repeated automatically. */
export const tripCommand = (path: string, fields?: Record<string, unknown>, options?: TripOptions) =>
  tripCall(path, fields, { ...options, isCommand: true })

const Message = record({ msg: text })
/** The same, but resolves with the server's message to the rider, which some services put into the data. */
export async function tripMessage(path: string, fields?: Record<string, unknown>, options?: TripOptions) {
  const { ok, msg, data } = await $http<unknown>(path, fields, { ...options, isCommand: true })
  const message = Message(data)?.msg || msg
  if (!ok) throw refusal(message || options?.refused)
  return message
}
