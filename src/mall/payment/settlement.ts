import { reactive } from 'vue'
import { useAction } from '@/shell/action'
import { confirmDialog, notice } from '@/shell/dialogs'
import { backOrHome, redirectTo } from '@/shell/navigation'
import { usePage } from '@/shell/page'
import { $request } from '@/shell/request'
import { useAppStore } from '@/shell/store/appStore'
import { billOf } from './bill'
import { kinds, type Bill, type PaidAnswer } from './kinds'

/** A movie order, made on the partner's web page. */
export interface MovieOrder {
  PaymentMoney: number
  MovieName: string
  CinemaName: string
  MoviePlayTime: string
  HallType: string
  SeatName: string
  CinemaAddress: string
  TicketPhone: string
  MoviesMyTicketsUrl: string
}

/** The bill at hand, by what was handed over for it. */
let current: { key: unknown; bill: Bill } | undefined

/**
 * The bill that this page is to collect. A page opened afresh for the same hand-over, as after a lost network,
 * goes on with it and knows what was already begun.
 */
export function useBill() {
  const { query } = usePage()
  const store = useAppStore()
  const key = query.shuobei_orderid || query.ticketOrder || store.payType
  if (current?.key !== key) current = { key, bill: reactive(billOf(query, store)) }
  return current!.bill
}

/** Asks what a movie order costs. Until that is known it can't be paid. */
export function useMovieOrder(bill: Bill) {
  const load = useAction(async () => {
    if (bill.kind !== 'movie' || bill.price !== undefined) return
    const { ErrorCode, Data, Msg } = await $request<MovieOrder>({
      url: 'Movies/GetPayOrder',
      method: 'POST',
      data: { OrderId: bill.orderId },
    })
    if (ErrorCode !== 200) return notice(Msg)
    bill.goods = { ...Data }
    bill.price = Data.PaymentMoney
  })
  usePage().onShow(load)
  return load
}

/**
 * Follows the payments that were begun for a bill until one of them is paid, then opens the page that owns the
 * result. Several can be under way: a person may leave one in another app and begin the next. What counts is
 * the server's word, whatever that other app has said.
 */
export function useSettlement(bill: Bill) {
  const page = usePage()

  async function ask(payOrderID: string, quiet: boolean) {
    const { ErrorCode, Data, Msg } = await $request<(PaidAnswer & { PayStatus: number }) | null>({
      url: 'Pay/PayOrderQuery',
      method: 'POST',
      data: { payOrderID },
      showLoading: false,
      quiet,
    })
    if (ErrorCode === 200) {
      if (Data?.PayStatus === 2) settle({ ...Data, OrderID: Data.PayOrderID })
      return
    }
    // asked about again only before the next payment begins
    if (bill.begun.get(payOrderID)) notice(Msg, undefined, 2500)
    bill.begun.set(payOrderID, false)
    if (bill.confirming === payOrderID) bill.confirming = undefined
  }

  let isPolling = false
  async function poll() {
    if (isPolling) return
    isPolling = true
    const open = [...bill.begun].filter(([, isOpen]) => isOpen)
    if (open.length && !bill.paid && page.isOnTop()) {
      // a lost question is asked again like an unpaid one
      for (const [id] of open) if (!bill.paid) await ask(id, true).catch(() => {})
      page.after(1000, poll)
    }
    isPolling = false
  }

  function follow(payOrderID: string, isSure = false) {
    bill.begun.set(payOrderID, true)
    if (isSure && !bill.paid) bill.confirming = payOrderID
    return poll()
  }

  /** Has a payment gone through after all? To be asked before another one begins. */
  async function isSettled() {
    for (const id of bill.begun.keys()) if (!bill.paid) await ask(id, false)
    return !!bill.paid
  }

  function settle(answer: PaidAnswer) {
    if (bill.paid) return
    bill.paid = answer
    bill.confirming = undefined
    if (bill.goods.GiveMemberCard === 0) notice('支付成功', 'success')
    if (bill.goods.GiveMemberCard === 2) void finish()
    else page.after(1000, finish)
  }

  let isFinished = false
  async function finish() {
    // another page may lie on this one; the result waits until it is gone
    if (!bill.paid || isFinished || !page.isOnTop()) return
    isFinished = true
    await openResult(bill, bill.paid).catch(() => backOrHome())
  }

  page.onShow(finish)
  page.onShow(poll)
  page.onBack(() => {
    void finish()
    return !!bill.paid
  })
  return { follow, isSettled, settle }
}

async function openResult({ kind, goods }: Bill, paid: PaidAnswer) {
  if (goods.GiveMemberCard === 2) {
    const shares =
      paid.orderID && (await confirmDialog({ title: '支付成功提醒', content: '支付成功！', confirmText: '分享好友' }))
    if (shares) return redirectTo('shopPage/order/membercard', { share: 2, orderID: paid.orderID })
    return redirectTo('shopPage/member/cardbag')
  }
  const { result, below } = kinds[kind!]
  if (below) return backOrHome(below)
  return redirectTo(...result({ ...(goods as PaidAnswer), ...paid }))
}
