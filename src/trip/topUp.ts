import { payWithWechat } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { hideLoading, notice, showLoading } from '@/shell/dialogs'
import { cents, yuan } from '@/shell/money'
import { topPage } from '@/shell/navigation'
import { earlierAnswer, once } from '@/shell/once'
import { refreshRider, theRider } from '@/shell/rider'
import type { Rider } from '@/shell/store/riderSession'
import { thisMonth } from '@/shell/text'
import { $http, refusal, type TripAnswer } from '@/shell/tripRequest'

/** What the rider can spend, in cents. */
export const spendable = ({ wallet, voucher, member }: Partial<Rider>) => cents(wallet) + cents(voucher) + cents(member)

/** The cents that have arrived from the rider in a month. */
async function paidIn(month: string) {
  const { ok, msg, data } = await $http('/RechargeList', { pageNum: 1, pageSize: 1, dateStr: month })
  if (!ok) throw refusal(msg)
  return cents(data?.sum)
}

interface TopUp {
  /** The purchase that it is for. */
  name?: string
  /** In yuan. */
  payment: number
  /** Asks the rider once it is sure that he has to pay. */
  ask?: () => Promise<boolean>
  /** What goes along, by purpose. */
  fields?: Record<string, unknown>
  path?: string
  /** Counts what has arrived: a figure in cents that only payments of this kind raise. */
  count?: (month: string) => Promise<number>
  /** What the person is told who didn't pay. */
  cancelled: string
  lost?: string
}

/** A payment that was begun and that the server has yet to see. */
interface OpenTopUp {
  path: string
  /** The purchase that it is for. */
  name?: string
  month: string
  /** What will have arrived with it. */
  sum: number
  time: number
  /** The sheet calls it made. */
  isSaid: boolean
}
const LONGEST = 10 * 60000
const TRIES = 5
const sleep = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Nobody pays again for what is on its way, or has come although the sheet didn't say so. */
async function isOnItsWay(path: string, count: NonNullable<TopUp['count']>, name?: string) {
  const open = storage.get<OpenTopUp>('openTopUp')
  if (!open || open.path !== path || Date.now() - open.time > LONGEST) return false
  const isThere = (await count(open.month)) >= open.sum
  if (!isThere && !open.isSaid) return false
  if (isThere) {
    storage.remove('openTopUp')
    if (open.name) setPaid(open.name, true)
  }
  // only a purchase is left to be made
  const arrived = name ? '上一笔充值已到账，请重新提交' : '上一笔充值已到账'
  notice(isThere ? arrived : '上一笔充值正在到账，请稍后再试')
  return true
}

/**
 * Lets the rider pay by WeChat. True once the money is there, or sure to come: what the payment sheet says is checked
 * with the server, since its word may get lost on the way back, and may come before the money.
 */
export async function tripWxTopUp(topUp: TopUp) {
  const { name, payment, ask, fields, path = '/Recharge', count = paidIn, cancelled, lost } = topUp
  const page = topPage.value
  const { id } = await theRider()
  if (await isOnItsWay(path, count, name)) return false
  if (ask && !(await ask())) return false
  const month = thisMonth()
  const sum = (await count(month)) + cents(payment)
  const { ok, msg, data } = await $http(path, { payment, uid: id, paytype: 3, ...fields }, { lost })
  if (!ok) {
    notice(msg)
    return false
  }
  // whoever has left meanwhile has no payment opened before his eyes
  if (topPage.value !== page) return false
  // the app may be gone by the time it is paid
  const open: OpenTopUp = { path, name, month, sum, time: Date.now(), isSaid: false }
  storage.set('openTopUp', open)
  const isSaid = await payWithWechat(data).then(
    () => true,
    () => false,
  )
  const hasArrived = async () => (await count(month).catch(() => 0)) >= sum
  showLoading('正在确认支付结果')
  try {
    let isThere = await hasArrived()
    for (let tries = 1; isSaid && !isThere && tries < TRIES; tries++) {
      await sleep(1000)
      isThere = await hasArrived()
    }
    if (isThere) {
      storage.remove('openTopUp')
      await refreshRider().catch(() => {})
      return true
    }
  } finally {
    hideLoading()
  }
  if (isSaid) storage.set('openTopUp', { ...open, time: Date.now(), isSaid })
  else notice(cancelled)
  return isSaid
}

/** The fields of a top-up that a shop gets. */
export const toShop = (mshop: unknown) => ({ utype: 1, mshop })

const paidFor = () => storage.get<string[]>('paidFor') || []
const setPaid = (name: string, isOpen: boolean) =>
  storage.set('paidFor', [...paidFor().filter(other => other !== name), ...(isOpen ? [name] : [])])

interface Purchase<Data> {
  /** Tells purchases apart. */
  name: string
  /** What has to be there for it, in yuan. */
  price: number
  /** Pays all of the price unless it says otherwise. */
  topUp: Omit<TopUp, 'name' | 'payment'> & { payment?: number }
  buy: () => Promise<TripAnswer<Data>>
  /** What it has come to although the answer got lost; nothing when it wasn't bought. */
  find: () => Promise<TripAnswer<Data> | undefined>
}

/**
 * Buys something by a top-up that is made for it. When the money has arrived and the purchase has not, only the purchase
 * is tried again, never the payment, unless the rider has spent the money on something else. Answers nothing when he
 * didn't pay.
 */
export async function topUpAndBuy<Data>({ name, price, topUp, buy, find }: Purchase<Data>) {
  let answer = await earlierAnswer<TripAnswer<Data>>(name)
  if (!answer) {
    const isPaid = paidFor().includes(name) && spendable(await refreshRider()) >= cents(price)
    if (!isPaid && !(await tripWxTopUp({ name, payment: yuan(cents(price)), ...topUp }))) return
    setPaid(name, true)
    answer = await once(name, buy, find)
  }
  if (answer.ok) setPaid(name, false)
  return answer
}
