import { alertDialog } from '../page/dialogs'
import { Handled, isLost, Lost } from './errors'
import { topPage } from '../page/navigation'
import { $request, type ApiResult, type RequestOptions } from './request'
import { $http, refusal, riderId, type TripAnswer } from './tripRequest'
import { unsettled } from './unsettled'

const IN_DOUBT = '没有收到结果，请再试一次，不会重复提交'
const UNKNOWN = '没有收到结果，请先查看记录，确认没有成功再重新提交'
const DONE_BEFORE = '上次提交的已经成功，没有重复提交'

/**
 * What a look at the server finds: the data that the lost answer would have brought, or true where nobody needs them;
 * nothing as long as there's no sign of the command.
 */
type Found<Data> = Promise<Data | boolean | null | undefined>

/** Looks for the record that a command adds. `isNew` tells by a record's id whether it has come since the first try. */
export type Added<Data> = (isNew: (id: string | number) => boolean) => Found<Data>

/** How a command is known to be done: by the record that it has `added`, or by what it has `changed`. */
export type Trace<Data> = { added: Added<Data> } | { changed: () => Found<Data> }

/** What the answer to such a look holds. A refusal doesn't say that there is nothing. */
export function granted<Data>({ ErrorCode, Data, Msg }: ApiResult<Data>): Data {
  if (ErrorCode !== 200) throw refusal(Msg)
  return Data
}

/** An order doesn't wait any longer for the list of earlier ones. */
const PATIENCE = 2000

/** The records that were there before a command, or nothing where their list can't be had in time. */
async function recordsFor(trace: Trace<unknown>) {
  const ids: string[] = []
  const tooLate = new Promise<undefined>(resolve => setTimeout(resolve, PATIENCE))
  const remember = (id: string | number) => {
    ids.push(String(id))
    return false
  }
  const all = async () => {
    if ('added' in trace) await trace.added(remember)
    return ids
  }
  try {
    return await Promise.race([all(), tooLate])
  } catch (error) {
    if (!isLost(error) || !error.isAnswered) throw error
  }
}

const running = new Map<string, Promise<unknown>>()

function carryOut<Answer, Data>(
  intent: unknown[],
  send: () => Promise<Answer>,
  trace: Trace<Data>,
  answerWith: (data: Data) => Answer,
  prepare?: () => Promise<unknown>,
) {
  const memory = unsettled<string[]>(...intent)
  const page = topPage.value

  async function run() {
    let known = memory.get()
    const inDoubt = (error: unknown) => {
      throw isLost(error) ? new Lost(known ? IN_DOUBT : UNKNOWN, error.page, true) : error
    }
    async function look() {
      if (!known) return
      const isNew = (id: string | number) => !known!.includes(String(id))
      const found = await ('added' in trace ? trace.added(isNew) : trace.changed()).catch(inDoubt)
      return found ? answerWith(found as Data) : undefined
    }

    const earlier = await look()
    if (earlier) {
      memory.forget()
      if (topPage.value === page) await alertDialog(DONE_BEFORE)
      return earlier
    }
    if (!known) {
      known = await recordsFor(trace)
      // whoever has left meanwhile orders nothing
      if (topPage.value !== page) throw new Handled('left')
    }
    await prepare?.()
    // the app may be gone before the answer comes
    if (known) memory.set(known)
    const answer = await send().catch(async error => (isLost(error) && (await look())) || inDoubt(error))
    memory.forget()
    return answer as Answer
  }

  // whoever asks for the same again while the first is on its way gets the answer to that
  const answer = (running.get(memory.name) as Promise<Answer>) ?? run().finally(() => running.delete(memory.name))
  running.set(memory.name, answer)
  return answer
}

interface Command extends RequestOptions {
  /**
   * What the person has chosen, where `data` is a form or also holds what a server has worked out and may work out
   * anew.
   */
  intent?: unknown
}

/**
 * Sends a command to the app API that must not be carried out twice, such as an order or a withdrawal. What it asks
 * for tells it from others. When its answer gets lost the app looks for what it has done; as long as nothing is found,
 * the same command looks again before it is sent again, also on a page that was opened anew.
 */
export const once = <Data = any>({ intent, ...request }: Command, trace: Trace<Data>): Promise<ApiResult<Data>> =>
  carryOut(
    [request.url, intent ?? request.data],
    () => $request<Data>({ method: 'POST', ...request }),
    trace,
    Data => ({ ErrorCode: 200, Data, Msg: '' }),
  )

/** The same for the rental side. `prepare` runs once it is sure that the command has to be sent. */
export const tripOnce = <Data = any>(
  path: string,
  fields: Record<string, unknown>,
  trace: Trace<Data>,
  prepare?: () => Promise<unknown>,
): Promise<TripAnswer<Data>> =>
  carryOut(
    [path, riderId(), fields],
    () => $http<Data>(path, fields),
    trace,
    data => ({ ok: true, msg: '', data }),
    prepare,
  )
