import { networkType } from '@/platform/runtime'
import { chooseDialog, during } from '../page/dialogs'
import { navigateTo, topPage, type QueryInput } from '../page/navigation'
import { call } from './call'
import { Handled, Lost } from './errors'
import type { RequestOptions } from './request'
import { tripCommand } from './tripCall'
import { riderId, type TripOptions } from './tripRequest'
import { unsettled } from './unsettled'

// Commands that must not be carried out twice, such as an order or a withdrawal. When the response gets lost, the server
// may have carried it out or not:
// - A command that changes a state is looked up: the app polls for the new state as long as the server may be working.
// - After a command that adds a record nobody can tell the new one from an earlier one like it. The user is sent to the
//   records, and asked before he sends the next command of that kind.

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
export type Trace = { changed: () => Promise<unknown> } | { records: Records }

interface OnceOptions {
  /** What must not happen twice: by default all data of a command that changes a state, and any other of its kind. */
  intent?: unknown
  /** A duplicate does no harm, as with a payment that the user has yet to make. */
  isHarmless?: boolean
  /** `askOnce` has asked already. */
  isAsked?: boolean
  /** Runs right before the command is sent. */
  prepare?: () => Promise<unknown>
  /** Whether polling may cover the screen with a loading notice. */
  showLoading?: boolean
}

/** Whether the server may still be working on a command that was sent at this time. */
const isWorking = (at = 0) => Math.abs(Date.now() - at) < BUSY

/** When the last command without a response was sent, or 0 when the server no longer works on it. */
const memoryOf = (what: unknown[]) => unsettled<number>(...what)

/** Asks after a command without a response whether another one of its kind is meant. If not, it ends with a `Handled`. */
async function askFirst(what: unknown[], { name, path, query }: Records) {
  if (memoryOf(what).get() === undefined) return
  const choice = await chooseDialog({ content: AGAIN, choices: ['再提交一次', `查看${name}`] })
  if (choice === 1) await navigateTo(path, query)
  if (choice !== 0) throw new Handled('looks first')
}

async function carryOut(
  what: unknown[],
  trace: Trace,
  send: () => Promise<unknown>,
  { prepare, isHarmless, isAsked, showLoading = true }: OnceOptions,
): Promise<unknown> {
  const memory = memoryOf(what)
  const page = topPage.value
  const isThere = () => topPage.value === page

  async function sendToRecords({ name, path, query }: Records): Promise<never> {
    if (isThere() && (await chooseDialog({ content: IN_DOUBT, choices: ['知道了', `查看${name}`] })))
      await navigateTo(path, query)
    throw new Handled('in doubt')
  }

  async function poll(changed: () => Promise<unknown>, at?: number): Promise<unknown> {
    const found = await changed()
    if (found || !isThere() || !isWorking(at)) return found
    await pause(MOMENT)
    return poll(changed, at)
  }
  /** The data of a command that has changed its state by now. */
  async function look(longerThan?: number) {
    if (!('changed' in trace)) return
    const work = () => poll(trace.changed, memory.get())
    return showLoading ? during(CHECKING, work, longerThan) : work()
  }

  if ('records' in trace) {
    if (!isAsked) await askFirst(what, trace.records)
  } else if (memory.get() !== undefined) {
    const done = await look(800)
    if (done) {
      memory.forget()
      return done
    }
  }
  if (isHarmless) return send()
  await prepare?.()
  // without a network nothing gets out, so nothing is in doubt
  if ((await networkType()) === 'none') return send()
  // the app may be closed before the response arrives
  memory.set(Date.now())
  const data = await send().catch(async error => {
    if (!(error instanceof Lost)) {
      // the server has refused it, or the login
      memory.forget()
      throw error
    }
    if (error.isAnswered) memory.set(0)
    if ('records' in trace) return sendToRecords(trace.records)
    const done = await look().catch(() => undefined)
    if (!done) throw new Lost(TRY_AGAIN, error.page, true)
    return done
  })
  // a response that the user hasn't seen counts as lost
  if (isThere()) memory.forget()
  return data
}

type Options = Trace & OnceOptions
const intentOf = (options: Options, data: object) => options.intent ?? ('changed' in options ? data : undefined)

/** A `call` that must not be carried out twice. See the top of this file. */
export async function callOnce(
  url: string,
  data: object,
  options: Options & Pick<RequestOptions, 'method'>,
): Promise<unknown> {
  const { method = 'POST', showLoading } = options
  const send = () => call(url, data, { method, showLoading })
  return carryOut([url, intentOf(options, data)], options, send, options)
}

/** Asks what `callOnce` would ask, and lets it ask no more: for commands that take a pay password, before it is typed. */
export const askOnce = (url: string, { records, intent }: { records: Records; intent?: unknown }) =>
  askFirst([url, intent], records)

/** The same for the rental side. */
export async function tripCallOnce(
  path: string,
  fields: Record<string, unknown>,
  { refused, ...options }: Options & Pick<TripOptions, 'refused'>,
): Promise<unknown> {
  const send = () => tripCommand(path, fields, { refused })
  return carryOut([path, riderId(), intentOf(options, fields)], options, send, options)
}

/**
 * `call(...).catch(inDoubt('...'))`: tells what may have been carried out when the response gets lost. For commands that
 * the server takes only once, or from somebody without an account, who has no records to look at.
 */
export function inDoubt(message: string) {
  const network = networkType()
  return async (error: unknown): Promise<never> => {
    throw error instanceof Lost && (await network) !== 'none' ? new Lost(message, error.page, true) : error
  }
}
