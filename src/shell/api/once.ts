import { inFront, isInFront, isOffline } from '@/platform/runtime'
import { chooseDialog, during, notice } from '../page/dialogs'
import { loadAgain, navigateTo, topPage } from '../page/navigation'
import { tripCommand } from '../rental/tripCall'
import type { TripOptions } from '../rental/tripRequest'
import { call, quietCall } from './call'
import { type Doubt, doubtsOn, endDoubts, leaveDoubt, type List } from './doubts'
import { Handled, Lost, orDoWithout, Refused, Unseen } from './errors'
import type { Paging } from './pagedList'
import { number, record } from './record'
import { afterRefusal } from './refused'
import type { RequestOptions } from './request'

// What must not happen twice, such as an order, a payment or a post.
//
// Until its user has seen the result, it leaves a doubt on the list where it will show. The next one of that list asks him
// once, and offers to open the list. The doubt ends with his answer, with a look at the list, or after a day.
//
// What the server can tell is looked up instead, and nobody is asked: whether a state has changed, or money has arrived.

const CHECKING = '正在核对结果'
const TRY_AGAIN = '没有收到结果，可以再试一次，会先核对上次是否成功'
const LOOK_FIRST = '没有收到结果，可能已经成功，请先查看，以免重复'

/** How long the server may still work on a command, or a list not show it yet. The rental side is slower. */
const MOMENT = 5000
const MINUTE = 60000
const isOld = (at: number, moment = MOMENT) => Date.now() - at > moment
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

/** Whether it may have been carried out. */
export const openDoubts = ({ list, of }: Trace) => doubtsOn(list).filter(doubt => doubt.of === of)

const PAID = 2
const Arrival = record({ PayStatus: number })
/** The server's record of a payment once the money has arrived. Throws a `Refused` when it knows of none. */
async function arrivalOf(doubt: Doubt) {
  const sent = await quietCall('Pay/PayOrderQuery', { payOrderID: doubt.payment }).catch(
    afterRefusal(() => endDoubts(doubt)),
  )
  return Arrival(sent)?.PayStatus === PAID ? sent : undefined
}

/** Asks the server once. Resolves with the data of what has been carried out, and throws when it refuses a payment. */
export async function lookUp(trace: Trace): Promise<unknown> {
  const { changed } = trace
  let refusal: Refused | undefined
  for (const doubt of openDoubts(trace).filter(({ payment }) => payment)) {
    try {
      const arrival = await arrivalOf(doubt)
      if (arrival) return arrival
    } catch (error) {
      if (!(error instanceof Refused)) throw error
      refusal = error
    }
  }
  const done = await changed?.()
  // an order may have been paid on another phone meanwhile
  if (refusal && !done) throw refusal
  // what it still hasn't done it won't do any more
  if (changed && !done) endDoubts(...openDoubts(trace).filter(({ payment, at }) => !payment && isOld(at)))
  return done
}

/** Asks the user, and opens the list when he wants to look first. Resolves with whether he goes on. */
async function asksToGoOn(content: string, goOn: string, { name, path, query }: List) {
  const choices = path ? [goOn, `查看${name}`] : ['取消', goOn]
  const choice = choices[(await chooseDialog({ content, choices })) ?? -1]
  if (choice && path && choice !== goOn) await navigateTo(path, query)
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
  const isPayment = doubts.some(({ payment, balance }) => (payment ?? balance) !== undefined)
  const outcome = arrivals.some(arrival => !!arrival) ? '已经成功' : '没有收到结果，可能已经成功'
  const content = `上次${isPayment ? '的付款' : '提交'}${outcome}。请先查看，以免重复`
  if (!(await asksToGoOn(content, goOn, list))) throw new Handled('looks first')
  endDoubts(...doubts)
  return true
}

interface Options {
  /**
   * Runs right before the command is sent. What it resolves with is sent too, such as a pay password. `isAgain`: the last
   * one is in doubt, and the user has agreed to another.
   */
  prepare?: (isAgain: boolean) => Promise<object | void>
  /** Whether the look-up may cover the screen with a loading notice. */
  showLoading?: boolean
}

/** Carries out a command that must not happen twice. See the top of this file. */
export async function once(
  trace: Trace,
  send: (prepared?: object | void) => Promise<unknown>,
  { prepare, showLoading = true }: Options = {},
): Promise<unknown> {
  const { list, of, changed } = trace
  const page = topPage.value
  const isThere = () => topPage.value === page

  /** Looks as long as the server may still be working on it. */
  async function findOut() {
    let done = await lookUp(trace)
    while (!done && openDoubts(trace).length && isThere()) {
      await pause(1500)
      done = await lookUp(trace)
    }
    return done
  }
  const look = (longerThan?: number) => (showLoading ? during(CHECKING, findOut, longerThan) : findOut())

  if (changed && openDoubts(trace).length) {
    const done = await look(800)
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
    if (!isThere() && (list.path || !changed)) notice(`提交成功${list.path ? `，可以查看${list.name}` : ''}`, 'success')
    return data
  } catch (error) {
    if (!(error instanceof Lost)) {
      // otherwise the server has refused it, or the login
      if (!(error instanceof Unseen)) endDoubts(own)
      throw error
    }
    if (changed) {
      // it no longer works on what it has answered
      if (error.isAnswered) endDoubts(own)
      const done = await look().catch(() => undefined)
      if (!done) throw new Lost(TRY_AGAIN, error.page, true)
      endDoubts(own)
      return done
    }
    if (!isThere()) throw new Lost(LOOK_FIRST, error.page, true)
    if (list.path) {
      await asksToGoOn(LOOK_FIRST, '知道了', list)
      throw new Handled('in doubt')
    }
    // there is nothing to look at, so he knows all there is to know
    endDoubts(own)
    throw new Lost('没有收到结果，可能已经提交成功', error.page, true)
  } finally {
    // the page to which he has gone on shows what has changed, after what the command still does itself
    if (!isThere()) setTimeout(() => void loadAgain())
  }
}

/** A command that changes a state leaves its doubt where only the next one of its kind finds it. */
type Tracing = Omit<Trace, 'list'> & ({ list: List } | { list?: undefined; changed: () => Promise<unknown> })

/** A `call` that must not be carried out twice. */
export function callOnce(
  url: string,
  data: object,
  {
    of,
    list = { name: `${url} ${of}` },
    changed,
    method = 'POST',
    ...options
  }: Options & Tracing & Pick<RequestOptions, 'method'>,
) {
  const { showLoading } = options
  return once(
    { list, of, changed },
    prepared => call(url, prepared ? { ...data, ...prepared } : data, { method, showLoading }),
    options,
  )
}

/** The same for the rental side. */
export function tripCallOnce(
  path: string,
  fields: Record<string, unknown>,
  {
    of,
    list = { name: `${path} ${of}` },
    changed,
    refused,
    ...options
  }: Options & Tracing & Pick<TripOptions, 'refused'>,
) {
  return once({ list, of, changed }, prepared => tripCommand(path, { ...fields, ...prepared }, { refused }), options)
}

/** Whether a list that is asked for now will show what is in doubt. */
async function isListed(doubt: Doubt) {
  if (!isOld(doubt.at, doubt.list.rider ? MINUTE : MOMENT)) return false
  return !doubt.payment || !!(await arrivalOf(doubt).catch(orDoWithout))
}

/** Wraps the query of a list: once its user sees the first rows, nothing that they show is in doubt. */
export const showing =
  <Rows>(list: () => List | undefined, ask: (page: Paging) => Promise<Rows>) =>
  async (paging: Paging = { pageIndex: 1, pageSize: 0 }) => {
    const page = topPage.value
    const shown = paging.pageIndex === 1 && list()
    const doubts = shown ? doubtsOn(shown) : []
    const areListed = Promise.all(doubts.map(isListed))
    const rows = await ask(paging)
    void areListed.then(are => {
      if (topPage.value === page && isInFront()) endDoubts(...doubts.filter((_, place) => are[place]))
    })
    return rows
  }

/**
 * `call(...).catch(inDoubt('...'))`: tells what may have been carried out when the response gets lost. For commands that
 * the server takes only once, or from somebody without an account, who has no list to look at.
 */
export function inDoubt(message: string) {
  const wasOffline = isOffline()
  return async (error: unknown): Promise<never> => {
    throw error instanceof Lost && !(await wasOffline) ? new Lost(message, error.page, true) : error
  }
}
