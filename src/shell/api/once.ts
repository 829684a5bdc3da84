import { chooseDialog, during } from '../page/dialogs'
import { Handled, isLost, Lost } from './errors'
import { topPage } from '../page/navigation'
import { granted } from './call'
import { $request, type RequestOptions } from './request'
import { $http, riderId } from './tripRequest'
import { unsettled } from './unsettled'

export { granted }

// For what must not happen twice, such as an order or a withdrawal, when its answer gets lost:
// 1. At once the app looks for what has come of it, as long as the server may still be busy. That is the answer.
// 2. When the person asks for the same again later, what is there may also have come from something else. So he is asked
//    whether it is that one. Where nothing is there, the command is sent again.

const CHECKING = '正在核对结果'
const IN_DOUBT = '没有收到结果，可以再试一次，会先核对上次是否成功'
const QUESTION = '上次提交没有收到结果，但已有相符的记录。就用已有的，还是再提交一次？'

/** So long after a loss the server may still be busy, and so often the app looks. */
const BUSY = 15000
const MOMENT = 1500
/** A command doesn't wait any longer for the list of earlier records. */
const PATIENCE = 2000
const pause = (ms: number) => new Promise<undefined>(resolve => setTimeout(resolve, ms))

/**
 * What a look at the server finds: the data that the answer would have brought, or true where nobody needs them. A
 * refusal doesn't say that there is nothing.
 */
type Found<Data> = Promise<Data | boolean | null | undefined>

/** Looks for the record that a command adds. `isNew` tells by a record's id whether it has come since the first try. */
export type Added<Data> = (isNew: (id: string | number) => boolean) => Found<Data>

/**
 * How a command is known to be done: by what it has `changed`, which leaves no doubt, or by a record that it has
 * `added`. `name` tells the person what was found.
 */
export type Trace<Data> =
  { changed: () => Found<Data> } | { added: Added<Data>; name?(found: Data): string | Promise<string> }

/** The records that were there before a command, or nothing where their list can't be had in time. */
async function recordsFor(trace: Trace<unknown>) {
  const ids: string[] = []
  // takes none for new, so that all are looked at
  const remember = (id: string | number) => !ids.push(String(id))
  const all = 'added' in trace ? trace.added(remember).then(() => ids) : ids
  return Promise.race([all, pause(PATIENCE)]).catch((error): undefined => {
    if (!isLost(error) || !error.isAnswered) throw error
  })
}

/** A command without an answer: the records that were there before, and when it was sent or got lost. */
interface Note {
  known?: string[]
  at: number
}

/** What is on its way, and the page that has sent it. */
const running = new Map<string, { page: unknown; answer: Promise<unknown> }>()

interface Options {
  /** Runs once it is sure that the command has to be sent. */
  prepare?: () => Promise<unknown>
  isHarmless?: boolean
  /** Whether it may cover the screen while the app looks for what has come of it. */
  showLoading?: boolean
}

async function carryOut<Answer, Data>(
  what: unknown[],
  trace: Trace<Data>,
  send: () => Promise<Answer>,
  { prepare, isHarmless, showLoading = true }: Options,
) {
  const memory = unsettled<Note>(...what)
  const page = topPage.value
  const isThere = () => topPage.value === page
  const checking = <Value>(work: () => Promise<Value>, longerThan?: number) =>
    showLoading ? during(CHECKING, work, longerThan) : work()
  /** The answer that got lost, as both sides give it. */
  const answerWith = (data: Data) => ({ ErrorCode: 200, Data: data, Msg: '', ok: true, data, msg: '' }) as Answer

  async function look({ known, at }: Note): Promise<Data | undefined> {
    const isNew = (id: string | number) => !known?.includes(String(id))
    const found = await ('changed' in trace ? trace.changed() : trace.added(isNew))
    const isOver = !isThere() || Math.abs(Date.now() - at) > BUSY
    // where the earlier records aren't known it has to be there too before the person is asked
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
    // whoever has left meanwhile orders nothing
    if (!isThere()) throw new Handled('left')
    await prepare?.()
    // the app may be gone before the answer comes
    memory.set({ known, at: Date.now() })
    return send().catch(async error => {
      if (!isLost(error)) throw error
      // a server that has answered with a fault isn't busy any more, and one look tells
      const note = { known, at: error.isAnswered ? 0 : Date.now() }
      memory.set(note)
      const done = known && (await checking(() => look(note)).catch(() => undefined))
      if (!done) throw new Lost(IN_DOUBT, error.page, true)
      return answerWith(done)
    })
  }

  // whoever asks again gets the same answer, but on another page it is for him to say whether that will do
  const first = running.get(memory.name)
  if (first && first.page === page) return first.answer as Promise<Answer>
  if (first) await checking(() => first.answer).catch(() => {})
  const answer = run().finally(() => running.delete(memory.name))
  running.set(memory.name, { page, answer })
  await answer
  // an answer that came when he had left is as good as lost
  if (isThere()) memory.forget()
  return answer
}

interface Command extends RequestOptions {
  /** What must not happen twice, no closer than its trace can tell, where that isn't all of the data. */
  intent?: unknown
  /** A second one does no harm, such as a payment that waits to be made. */
  isHarmless?: boolean
}

/** Sends a command to the app API that must not be carried out twice. */
export const once = <Data = any>({ intent, isHarmless, ...request }: Command, trace: Trace<Data>) =>
  carryOut([request.url, intent ?? request.data], trace, () => $request<Data>({ method: 'POST', ...request }), {
    isHarmless,
    showLoading: request.showLoading,
  })

/** The same as a `call`. */
export const callOnce = async <Data>(
  url: string,
  data: object,
  options: Trace<Data> & Pick<Command, 'intent' | 'isHarmless' | 'showLoading'>,
): Promise<unknown> => granted(await once<Data>({ url, data, ...options }, options))

/** The same for the rental side. */
export const tripOnce = <Data = any>(
  path: string,
  fields: Record<string, unknown>,
  trace: Trace<Data>,
  { intent, ...options }: Options & Pick<Command, 'intent'> = {},
) => carryOut([path, riderId(), intent ?? fields], trace, () => $http<Data>(path, fields, { isFinal: true }), options)
