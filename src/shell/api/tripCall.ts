import { tripOnce, type OnceOptions, type Trace } from './once'
import { $http, refusal, type TripAnswer, type TripOptions } from './tripRequest'

function granted({ ok, msg, data }: TripAnswer<unknown>, refused?: string) {
  if (!ok) throw refusal(msg || refused)
  return data
}

/**
 * Calls the rental side and brings what it answers for a record to read, as `call` does for the app API. A refused call is
 * repeated once with a new sign-in, so it must only read.
 */
export const tripCall = async (path: string, fields?: Record<string, unknown>, options?: TripOptions) =>
  granted(await $http<unknown>(path, fields, options), options?.refused)

/** The same for what changes something: it is never sent again by itself. */
export const tripCommand = (path: string, fields?: Record<string, unknown>, options?: TripOptions) =>
  tripCall(path, fields, { ...options, isFinal: true })

/** The same when the rider reads the server's own message on what was done. */
export async function tripMessage(path: string, fields?: Record<string, unknown>, options?: TripOptions) {
  const answer = await $http<unknown>(path, fields, { ...options, isFinal: true })
  granted(answer, options?.refused)
  return answer.msg
}

/** The same for what must not happen twice, such as an order. */
export const tripCallOnce = async <Data>(
  path: string,
  fields: Record<string, unknown>,
  { refused, ...options }: Trace<Data> & OnceOptions & Pick<TripOptions, 'refused'>,
): Promise<unknown> => granted(await tripOnce<Data>(path, fields, options, options), refused)
