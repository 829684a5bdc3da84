import { shallowRef } from 'vue'
import { notice } from '@/shell/page/dialogs'
import { cents } from '@/shell/text/money'
import { usePage } from '@/shell/page/page'
import { mayTypePayPassword, offerPayPassword } from '@/shell/session/payPassword'
import { $request } from '@/shell/api/request'
import { hasPaid } from './bill'
import type { Bill } from './kinds'
import type { useSettlement } from './settlement'

/** The user's balance and whether a pay password guards it. */
export function useBalance(bill: Bill, { settle }: ReturnType<typeof useSettlement>) {
  const account = shallowRef<{ Status: boolean; AccountBalance: number }>()
  let reading: Promise<void>

  async function load() {
    const { ErrorCode, Data, Msg } = await $request({ url: 'PayPwd/ExistPayPwd' })
    if (ErrorCode !== 200) return notice(Msg)
    account.value = Data
    const { balanceBefore, price = 0 } = bill
    if (balanceBefore !== undefined && hasPaid(balanceBefore, Data.AccountBalance, price)) settle({})
  }
  const read = () => (reading = load())
  const page = usePage()
  if (bill.kind) page.onShow(read)

  /** Can the balance pay now? Where it can't the user is told why. */
  async function isReady() {
    // a quick tap waits for the answer that is on its way, and asks again where none came
    await reading.catch(read)
    if (!account.value) return false
    if (!account.value.Status) return void offerPayPassword(page)
    if (cents(bill.price) > cents(account.value.AccountBalance)) return void notice('账户余额不足，请选择其他支付方式')
    return mayTypePayPassword()
  }

  /** Nobody knows whether the balance has paid: the balance itself tells, now or when it can be asked again. */
  function doubt() {
    bill.balanceBefore = account.value?.AccountBalance
    page.after(1000, () => load().catch(() => {}))
  }
  /** Has the balance paid after all? To be asked before another payment begins. */
  async function hasSettled() {
    if (bill.balanceBefore !== undefined) await load()
    return !!bill.paid
  }
  return { account, isReady, doubt, hasSettled }
}
