import { reactive } from 'vue'
import { useAction } from '@/shell/action'
import { notice } from '@/shell/dialogs'
import { usePage, type Page } from '@/shell/page'
import { $request } from '@/shell/request'
import { useAppStore } from '@/shell/store/appStore'
import { billOf, hasOrder } from './bill'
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

/** The bills of this run, by their orders; a card that is bought has none yet, so its hand-over stands for it. */
const bills = new Map<unknown, { bill: Bill; handOver: unknown }>()

/**
 * The bill that this page is to collect. Whichever way the page is opened again for the same order, it goes on with
 * the same bill and knows what was already begun.
 */
export function useBill(): Bill {
  const store = useAppStore()
  const fresh = billOf(usePage().query, store)
  const key = hasOrder(fresh) ? `${fresh.kind} ${fresh.orderId}` : store.payType
  const known = bills.get(key)
  if (known?.handOver === store.payType) return known.bill
  const { price, deadline, goods } = fresh
  const bill = known ? Object.assign(known.bill, { price, deadline, goods }) : reactive(fresh)
  bills.set(key, { bill, handOver: store.payType })
  return bill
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

  async function ask(payOrderID: string) {
    const { ErrorCode, Data, Msg } = await $request<(PaidAnswer & { PayStatus: number }) | null>({
      url: 'Pay/PayOrderQuery',
      method: 'POST',
      data: { payOrderID },
      showLoading: false,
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
  let cancelNext = () => {}
  async function poll() {
    if (isPolling) return
    isPolling = true
    cancelNext()
    const open = [...bill.begun].filter(([, isOpen]) => isOpen)
    if (open.length && !bill.paid && page.isOnTop()) {
      // a lost question is asked again like an unpaid one
      for (const [id] of open) if (!bill.paid) await ask(id).catch(() => {})
      cancelNext = page.after(1000, poll)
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
    for (const id of bill.begun.keys()) if (!bill.paid) await ask(id)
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
    await openResult(page, bill, bill.paid).catch(() => page.navigateBack())
  }

  page.onShow(finish)
  page.onShow(poll)
  page.onBack(() => {
    void finish()
    return !!bill.paid
  })
  return { follow, isSettled, settle }
}

async function openResult(page: Page, { kind, goods }: Bill, paid: PaidAnswer) {
  const { confirmDialog, redirectTo, navigateBack } = page
  if (goods.GiveMemberCard === 2) {
    const shares =
      paid.orderID && (await confirmDialog({ title: '支付成功提醒', content: '支付成功！', confirmText: '分享好友' }))
    if (shares) return redirectTo('shopPage/order/membercard', { share: 2, orderID: paid.orderID })
    return redirectTo('shopPage/member/cardbag')
  }
  const { result, below } = kinds[kind!]
  // an address could promise anything
  if (kind === 1) useAppStore().setCouponMoney(Number(paid.GeneralCouponMoney) || 0)
  if (below) return navigateBack(below)
  return redirectTo(...result({ ...(goods as PaidAnswer), ...paid }))
}
