import { isOffline } from '@/platform/runtime'
import { chooseDialog, during } from '../page/dialogs'
import { loadAgain, navigateTo, type QueryInput, topPage } from '../page/navigation'
import { tripCommand } from '../rental/tripCall'
import { riderId, type TripOptions } from '../rental/tripRequest'
import { call } from './call'
import { Handled, Lost, Unseen } from './errors'
import type { RequestOptions } from './request'
import { unsettled } from './unsettled'

// Commands that must not be carried out twice, such as an order or a withdrawal. When the response gets lost, the server
// may have carried it out or not:
// - A command that changes a state is looked up: the app polls for the new state as long as the server may be working.
// - After a command that adds a record nobody can tell the new one from an earlier one like it. The user is sent to the
//   records, and asked once before he sends the next command of that kind.

const CHECKING = '正在核对结果'
const TRY_AGAIN = '没有收到结果，可以再试一次，会先核对上次是否成功'
const IN_DOUBT = '没有收到结果，可能已经成功，请先查看，以免重复'
const AGAIN = '上次提交没有收到结果，可能已经成功。再提交一次可能会重复'

/** How long the user waits at most for the new state after a lost response, and the polling interval. */
const BUSY = 5000
const MOMENT = 1500
const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** The page on which the user sees whether a command was carried out. */
export interface Records {
  name: string
  path: string
  query?: QueryInput
}
/**
 * How to find out whether a command was carried out: `changed` resolves with the data that the response would have had,
 * or true where nobody needs it.
 */
export type Trace = { changed: () => Promise<unknown>; records?: undefined } | { records: Records; changed?: undefined }

type Options = Trace & {
  /** What must not happen twice: by default all data of a command that changes a state, and any other of its kind. */
  intent?: unknown
  /** A duplicate does no harm, as with a payment that the user has yet to make. */
  isHarmless?: boolean
  /**
   * Runs right before the command is sent. What it resolves with is sent too, such as a pay password. `isAgain`: there was
   * no response to the last one, and the user has agreed to a second.
   */
  prepare?: (isAgain: boolean) => Promise<object | void>
  /** Whether polling may cover the screen with a loading notice. */
  showLoading?: boolean
  /** The user hears of a success wherever he is by then, and no page there has to load again. */
  isTold?: boolean
}

/** Whether the server may still be working on a command that was sent at this time. */
const isWorking = (at = 0) => Math.abs(Date.now() - at) < BUSY

/** Whether no response has come yet to a command that `callOnce` has sent with this `intent`. */
export const isInDoubt = (url: string, intent: unknown) => unsettled(url, intent).get() !== undefined

/** Offers to look at the records first. Resolves with whether the user goes on without. */
export async function askToGoOn(content: string, without: string, { name, path, query }: Records) {
  const choice = await chooseDialog({ content, choices: [without, `查看${name}`] })
  if (choice === 1) await navigateTo(path, query)
  return choice === 0
}

/** The page to which the user has gone on meanwhile loads again, after what the command still does itself. */
const showChanges = () => void setTimeout(() => loadAgain())

/** Carries out `what` as `callOnce` does, where more belongs to it than a call. */
export async function carryOut(
  what: unknown[],
  send: (prepared?: object | void) => Promise<unknown>,
  { changed, records, prepare, isHarmless, isTold, showLoading = true }: Options,
): Promise<unknown> {
  /** When the last command without a response was sent, or 0 when the server no longer works on it. */
  const memory = unsettled<number>(...what)
  const page = topPage.value
  const isThere = () => topPage.value === page

  async function poll(changed: () => Promise<unknown>, at?: number): Promise<unknown> {
    const found = await changed()
    if (found || !isThere() || !isWorking(at)) return found
    await pause(MOMENT)
    return poll(changed, at)
  }
  /** The data of a command that has changed its state by now. */
  async function look(longerThan?: number) {
    if (!changed) return
    const work = () => poll(changed, memory.get())
    return showLoading ? during(CHECKING, work, longerThan) : work()
  }

  const isAgain = memory.get() !== undefined
  if (isAgain) {
    if (records && !(await askToGoOn(AGAIN, '再提交一次', records))) throw new Handled('looks first')
    const done = await look(800)
    // who means another one isn't asked again when he closes the pay password first
    if (done || records) memory.forget()
    if (done) return done
  }
  if (isHarmless) return send()
  const prepared = await prepare?.(isAgain)
  // without a network nothing gets out, so nothing is in doubt
  if (await isOffline()) return send(prepared)
  // the app may be closed before the response arrives
  memory.set(Date.now())
  const data = await send(prepared)
    .finally(() => isTold || isThere() || showChanges())
    .catch(async error => {
      if (!(error instanceof Lost)) {
        // otherwise the server has refused it, or the login
        if (!(error instanceof Unseen)) memory.forget()
        throw error
      }
      if (error.isAnswered) memory.set(0)
      if (records) {
        if (!isThere()) throw new Lost(IN_DOUBT, error.page, true)
        await askToGoOn(IN_DOUBT, '知道了', records)
        throw new Handled('in doubt')
      }
      const done = await look().catch(() => undefined)
      if (!done) throw new Lost(TRY_AGAIN, error.page, true)
      return done
    })
  // a response that the user hasn't seen counts as lost
  if (isTold || isThere()) memory.forget()
  return data
}

const intentOf = ({ intent, changed }: Options, data: object) => intent ?? (changed && data)

/** A `call` that must not be carried out twice. See the top of this file. */
export async function callOnce(
  url: string,
  data: object,
  options: Options & Pick<RequestOptions, 'method'>,
): Promise<unknown> {
  const { method = 'POST', showLoading } = options
  const send = (prepared?: object | void) =>
    call(url, prepared ? { ...data, ...prepared } : data, { method, showLoading })
  return carryOut([url, intentOf(options, data)], send, options)
}

/** The same for the rental side. */
export async function tripCallOnce(
  path: string,
  fields: Record<string, unknown>,
  { refused, ...options }: Options & Pick<TripOptions, 'refused'>,
): Promise<unknown> {
  const send = (prepared?: object | void) => tripCommand(path, { ...fields, ...prepared }, { refused })
  return carryOut([path, riderId(), intentOf(options, fields)], send, options)
}

/**
 * `call(...).catch(inDoubt('...'))`: tells what may have been carried out when the response gets lost. For commands that
 * the server takes only once, or from somebody without an account, who has no records to look at.
 */
export function inDoubt(message: string) {
  const wasOffline = isOffline()
  return async (error: unknown): Promise<never> => {
    throw error instanceof Lost && !(await wasOffline) ? new Lost(message, error.page, true) : error
  }
}
