import { chooseDialog, during } from '../page/dialogs'
import { Handled, isLost, Lost } from './errors'
import { topPage } from '../page/navigation'
import { granted } from './call'
import { $request, type RequestOptions } from './request'
import { tripGranted } from './tripCall'
import { $http, riderId, type TripOptions } from './tripRequest'
import { unsettled } from './unsettled'

// Commands that must not be carried out twice, such as an order or a withdrawal. When the response gets lost:
// 1. The app polls for the result as long as the server may still be working. What it finds counts as the response.
// 2. When the user sends the same command later, a matching record may also come from something else. So he is asked
//    whether it is the one. Without such a record the command is sent again.

const CHECKING = '正在核对结果'
const IN_DOUBT = '没有收到结果，可以再试一次，会先核对上次是否成功'
const QUESTION = '上次提交没有收到结果，但已有相符的记录。就用已有的，还是再提交一次？'

/** How long the server may still be working after a lost response, and the polling interval. */
const BUSY = 15000
const MOMENT = 1500
/** The longest wait for the list of earlier records before a command is sent. */
const PATIENCE = 2000
const pause = (ms: number) => new Promise<undefined>(resolve => setTimeout(resolve, ms))

/**
 * The result that a query finds: the data that the response would have had, or true where nobody needs it. It has to
 * throw when the query is refused.
 */
type Found<Data> = Promise<Data | boolean | null | undefined>

/** Finds the record that a command adds. `isNew` tells by its id whether it is newer than the first attempt. */
export type Added<Data> = (isNew: (id: string | number) => boolean) => Found<Data>

/**
 * How to find out whether a command was carried out: by a state that it has `changed`, which is certain, or by a record
 * that it has `added`, which the user confirms. `name` describes that record to him.
 */
export type Trace<Data> =
  { changed: () => Found<Data> } | { added: Added<Data>; name?(found: Data): string | Promise<string> }

/** Ids of the records before a command; undefined when they can't be loaded in time. */
async function recordsFor(trace: Trace<unknown>) {
  const ids: string[] = []
  // returns false, so that all are visited
  const remember = (id: string | number) => !ids.push(String(id))
  const all = 'added' in trace ? trace.added(remember).then(() => ids) : ids
  return Promise.race([all, pause(PATIENCE)]).catch((error): undefined => {
    if (!isLost(error) || !error.isAnswered) throw error
  })
}

/** A command without a response: the ids of earlier records, and when it was sent or lost. */
interface Note {
  known?: string[]
  at: number
}

/** Commands in flight, with the pages that have sent them. */
const running = new Map<string, { page: unknown; answer: Promise<unknown> }>()

export interface OnceOptions {
  /** Identifies what must not happen twice, as precisely as the trace can tell. All of the data by default. */
  intent?: unknown
  /** A duplicate does no harm, as with a payment that the user has yet to make. */
  isHarmless?: boolean
  /** Runs right before the command is sent. */
  prepare?: () => Promise<unknown>
  /** Whether polling may cover the screen with a loading notice. */
  showLoading?: boolean
}

async function carryOut<Answer, Data>(
  what: unknown[],
  trace: Trace<Data>,
  send: () => Promise<Answer>,
  { prepare, isHarmless, showLoading = true }: OnceOptions,
) {
  const memory = unsettled<Note>(...what)
  const page = topPage.value
  const isThere = () => topPage.value === page
  const checking = <Value>(work: () => Promise<Value>, longerThan?: number) =>
    showLoading ? during(CHECKING, work, longerThan) : work()
  /** A response in the form of both APIs. */
  const answerWith = (data: Data) => ({ ErrorCode: 200, Data: data, Msg: '', ok: true, data, msg: '' }) as Answer

  async function look({ known, at }: Note): Promise<Data | undefined> {
    const isNew = (id: string | number) => !known?.includes(String(id))
    const found = await ('changed' in trace ? trace.changed() : trace.added(isNew))
    const isOver = !isThere() || Math.abs(Date.now() - at) > BUSY
    // without the ids of earlier records any match may be an old one
    if (isOver || (found && known)) return (found || undefined) as Data | undefined
    await pause(MOMENT)
    return look({ known, at })
  }

  async function isIt(found: Data) {
    if ('changed' in trace) return true
    const content = `${QUESTION}\n${(await trace.name?.(found)) ?? ''}`.trim()
    const choice = isThere() && (await chooseDialog({ content, choices: ['取消', '再提交一次', '就用已有的'] }))
    if (!choice) throw new Handled('neither')
    return choice === 2
  }

  async function run() {
    const earlier = memory.get()
    const found = earlier && (await checking(() => look(earlier), 800))
    if (found && (await isIt(found))) return answerWith(found)
    if (isHarmless) return send()
    const known = await recordsFor(trace)
    // the user may have left the page meanwhile
    if (!isThere()) throw new Handled('left')
    await prepare?.()
    // the app may be closed before the response arrives
    memory.set({ known, at: Date.now() })
    return send().catch(async error => {
      if (!isLost(error)) throw error
      // after an error response one query is enough
      const note = { known, at: error.isAnswered ? 0 : Date.now() }
      memory.set(note)
      const done = known && (await checking(() => look(note)).catch(() => undefined))
      if (!done) throw new Lost(IN_DOUBT, error.page, true)
      return answerWith(done)
    })
  }

  // a repeated tap gets the same response; from another page the user is asked
  const first = running.get(memory.name)
  if (first && first.page === page) return first.answer as Promise<Answer>
  if (first) await checking(() => first.answer).catch(() => {})
  const answer = run().finally(() => running.delete(memory.name))
  running.set(memory.name, { page, answer })
  await answer
  // a response that the user hasn't seen counts as lost
  if (isThere()) memory.forget()
  return answer
}

type Command = RequestOptions & Pick<OnceOptions, 'intent' | 'isHarmless'>

/** Sends a command to the app API that must not be carried out twice. See the top of this file. */
export const once = <Data>({ intent, isHarmless, ...request }: Command, trace: Trace<Data>) =>
  carryOut([request.url, intent ?? request.data], trace, () => $request<Data>({ method: 'POST', ...request }), {
    isHarmless,
    showLoading: request.showLoading,
  })

/** The same as a `call`. */
export const callOnce = async <Data>(
  url: string,
  data: object,
  options: Trace<Data> & Omit<OnceOptions, 'prepare'> & Pick<RequestOptions, 'method'>,
): Promise<unknown> => granted(await once<Data>({ url, data, ...options }, options))

/** The same for the rental side. */
export const tripCallOnce = async <Data>(
  path: string,
  fields: Record<string, unknown>,
  { intent, refused, ...options }: Trace<Data> & OnceOptions & Pick<TripOptions, 'refused'>,
): Promise<unknown> => {
  const send = () => $http<unknown>(path, fields, { isFinal: true })
  return tripGranted(await carryOut([path, riderId(), intent ?? fields], options, send, options), refused)
}
