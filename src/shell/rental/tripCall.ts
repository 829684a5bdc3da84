import { record, text } from '../api/record'
import { refusal } from '../api/refused'
import { $http, type TripOptions } from './tripRequest'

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
