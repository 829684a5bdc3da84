import { record, text } from './record'
import { tripOnce, type OnceOptions, type Trace } from './once'
import { $http, refusal, type TripAnswer, type TripOptions } from './tripRequest'

function granted({ ok, msg, data }: TripAnswer<unknown>, refused?: string) {
  if (!ok) throw refusal(msg || refused)
  return data
}

/**
 * Calls the rental side as `call` does the app API: resolves with the data of the response, to be read by a record, and
 * throws a `Refused` when the server says no. Only for queries, since a refused call is repeated with a new token.
 */
export const tripCall = async (path: string, fields?: Record<string, unknown>, options?: TripOptions) =>
  granted(await $http<unknown>(path, fields, options), options?.refused)

/** Sends a command, which is never repeated automatically. */
export const tripCommand = (path: string, fields?: Record<string, unknown>, options?: TripOptions) =>
  tripCall(path, fields, { ...options, isFinal: true })

const Message = record({ msg: text })
/** The same, but resolves with the server's message to the rider, which some services put into the data. */
export async function tripMessage(path: string, fields?: Record<string, unknown>, options?: TripOptions) {
  const { ok, msg, data } = await $http<unknown>(path, fields, { ...options, isFinal: true })
  const message = Message(data)?.msg || msg
  if (!ok) throw refusal(message || options?.refused)
  return message
}

/** Sends a command that must not be carried out twice, such as an order. See `once.ts`. */
export const tripCallOnce = async <Data>(
  path: string,
  fields: Record<string, unknown>,
  { refused, ...options }: Trace<Data> & OnceOptions & Pick<TripOptions, 'refused'>,
): Promise<unknown> => granted(await tripOnce<Data>(path, fields, options, options), refused)
