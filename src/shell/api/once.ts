import { inFront, isOffline } from '@/platform/runtime'
import { alertDialog, chooseDialog, during, notice } from '../page/dialogs'
import { loadAgain, navigateTo, topPage } from '../page/navigation'
import { tripCommand, type TripOptions } from '../rental/tripCall'
import { call, quietCall } from './call'
import { type Doubt, doubtsOn, endDoubts, leaveDoubt, type List } from './doubts'
import { Handled, Lost, orDoWithout, Unseen } from './errors'
import { number, record } from './record'
import { afterRefusal } from './refused'
import type { RequestOptions } from './request'

// What must not happen twice, such as an order, a payment or a post.
//
// Until its user has seen the result, it leaves a doubt on the list where it will show. The next one of that list asks him
// once, and offers to open the list. The doubt ends with his answer, with a look at the list, or after a day.
//
// Where the server can tell, nobody is asked: it is looked up whether a state has changed, or money has arrived.

const IN_DOUBT = '没有收到结果，可能已经成功'
const TRY_AGAIN = '没有收到结果，可以再试一次，会先核对上次是否成功'

/** How long a server may still work on a command, or a list not show it yet. The rental side is slower. */
const isOver = ({ at, list }: Doubt) => Date.now() - at > (list.rider ? 60000 : 5000)
const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** How to find out what has become of a command. */
export interface Trace {
  /** Where its user sees it. */
  list: List
  /** What it is about, where that has an id. */
  of?: string
  /** Where the server can tell: resolves with the data that the response would have had, or with true. */
  changed?: () => Promise<unknown>
}

/** Those about the same thing. */
export const openDoubts = ({ list, of }: Trace) => doubtsOn(list).filter(doubt => doubt.of === of)

const PAID = 2
const Arrival = record({ PayStatus: number })
/** The server's record of a payment, once the money has arrived. Throws a `Refused` when nothing was paid. */
async function arrivalOf(doubt: Doubt) {
  const sent = await quietCall('Pay/PayOrderQuery', { payOrderID: doubt.payment }).catch(
    afterRefusal(() => endDoubts(doubt)),
  )
  return Arrival(sent)?.PayStatus === PAID ? sent : undefined
}

/** Asks the server. Resolves with the data of what it has done. */
export async function lookUp(trace: Trace): Promise<unknown> {
  for (const doubt of openDoubts(trace)) {
    const arrival = doubt.payment && (await arrivalOf(doubt))
    if (arrival) return arrival
  }
  const done = await trace.changed?.()
  if (trace.changed && !done) endDoubts(...openDoubts(trace).filter(doubt => !doubt.payment && isOver(doubt)))
  return done
}

/** Asks the user, or opens the list when he wants to look first. Resolves with whether he goes on. */
async function goesOn(content: string, goOn: string, { name, path, query }: List) {
  const choices = path ? [goOn, `查看${name}`] : ['取消', goOn]
  const choice = choices[(await chooseDialog({ content, choices })) ?? -1]
  if (path && choice && choice !== goOn) await navigateTo(path, query)
  return choice === goOn
}

/**
 * Comes before the next one of a list: asks the user when something on it is in doubt. Resolves with whether he has agreed
 * to another one, and throws when he looks first.
 */
export async function askFirst({ list, of }: Trace, goOn = '再提交一次') {
  // who pays an order that is there doesn't order it twice
  const find = () => doubtsOn(list).filter(doubt => !of || doubt.of)
  const arrivals = await Promise.all(find().map(doubt => doubt.payment && arrivalOf(doubt).catch(orDoWithout)))
  const doubts = find()
  if (!doubts.length) return false
  const what = doubts.some(({ of, balance }) => of ?? balance !== undefined) ? '上次的付款' : '上次提交'
  const content = `${what}${arrivals.some(Boolean) ? '已经成功' : IN_DOUBT}。请先查看，以免重复`
  if (!(await goesOn(content, goOn, list))) throw new Handled('looks first')
  endDoubts(...doubts)
  return true
}

/** Of `list` and `changed` there is at least one. */
interface Options extends Partial<Trace> {
  /**
   * Runs right before the command is sent. What it resolves with is sent too, such as a pay password. `isAgain`: the last
   * one is in doubt, and the user has agreed to another.
   */
  prepare?: (isAgain: boolean) => Promise<object | void>
  /** Whether the look-up may cover the screen with a loading notice. */
  showLoading?: boolean
}

/** Carries out a command that must not happen twice. Without a list its doubt concerns the next one of that name. */
export async function once(
  name: string,
  { of, list = { name: `${name} ${of}` }, changed, prepare, showLoading = true }: Options,
  send: (prepared?: object | void) => Promise<unknown>,
): Promise<unknown> {
  const trace = { list, of, changed }
  const page = topPage.value
  const isThere = () => topPage.value === page

  async function look() {
    let done = await lookUp(trace)
    // the server may still be working on it
    while (!done && openDoubts(trace).length && isThere()) {
      await pause(1500)
      done = await lookUp(trace)
    }
    return done
  }
  const check = () => (showLoading ? during('正在核对结果', look, 800) : look())

  if (changed && openDoubts(trace).length) {
    const done = await check()
    endDoubts(...openDoubts(trace))
    if (done) return done
  }
  const isAgain = await askFirst(trace)
  const prepared = await prepare?.(isAgain)
  // without a network nothing gets out, so nothing is in doubt
  if (await isOffline()) return send(prepared)

  // the app may be closed before the response arrives
  const own = leaveDoubt(list, { of })
  try {
    const data = await send(prepared)
    await inFront()
    endDoubts(own)
    if (!changed && !isThere()) notice(`${list.name}：提交成功`, 'success')
    return data
  } catch (error) {
    // otherwise it was refused, or the response was to somebody who has signed out meanwhile
    if (!(error instanceof Lost)) {
      if (!(error instanceof Unseen)) endDoubts(own)
      throw error
    }
    if (changed) {
      const done = await check().catch(() => undefined)
      if (!done) throw new Lost(TRY_AGAIN, error.page, true)
      endDoubts(own)
      return done
    }
    if (!isThere()) throw new Lost(IN_DOUBT, error.page, true)
    if (list.path) await goesOn(IN_DOUBT, '知道了', list)
    // where he can't look he knows all there is to know
    else if (await alertDialog(IN_DOUBT)) endDoubts(own)
    throw new Handled('in doubt')
  } finally {
    // the page to which he has gone on shows what has changed, after what the command still does itself
    if (!isThere()) setTimeout(() => void loadAgain())
  }
}

/** A `call` that must not be carried out twice. */
export const callOnce = (url: string, data: object, options: Options & Pick<RequestOptions, 'method'>) =>
  once(url, options, prepared => call(url, prepared ? { ...data, ...prepared } : data, options))
/** The same for the rental side. */
export const tripCallOnce = (path: string, fields: object, options: Options & Pick<TripOptions, 'refused'>) =>
  once(path, options, prepared => tripCommand(path, { ...fields, ...prepared }, options))

/**
 * The user looks at a list, whose rows are asked for now. Returns what to call once they are there: nothing that they show
 * is in doubt then.
 */
export function lookAt(list: List) {
  const page = topPage.value
  const doubts = doubtsOn(list).filter(doubt => doubt.payment || isOver(doubt))
  const arrivals = Promise.all(doubts.map(doubt => !doubt.payment || arrivalOf(doubt).catch(orDoWithout)))
  return async () => {
    const are = await arrivals
    if (topPage.value === page) endDoubts(...doubts.filter((_, place) => are[place]))
  }
}
