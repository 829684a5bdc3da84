import { shallowRef } from 'vue'
import { notice } from '@/shell/page/dialogs'
import { cents } from '@/shell/text/money'
import { usePage } from '@/shell/page/page'
import { mayTypePayPassword, offerPayPassword } from '@/shell/session/payPassword'
import { $request } from '@/shell/api/request'
import type { Bill } from './bill'

interface Account {
  /** A pay password guards it. */
  Status: boolean
  AccountBalance: number | string
}

/** The person's balance, and whether it can pay a bill. */
export function useBalance(bill: Bill) {
  const page = usePage()
  const account = shallowRef<Account>()
  let reading: Promise<void>

  async function load() {
    const { ErrorCode, Data, Msg } = await $request<Account>({ url: 'PayPwd/ExistPayPwd', showLoading: false })
    if (ErrorCode !== 200) return notice(Msg)
    account.value = Data
  }
  const read = () => (reading = load())
  if (bill.kind) page.onShow(read)

  /** Can the balance pay now? Where it can't the person is told why. */
  async function isReady() {
    // a quick tap waits for the answer that is on its way, and asks again where none came
    await reading.catch(read)
    if (!account.value) return false
    if (!account.value.Status) return void offerPayPassword(page)
    if (cents(bill.price) > cents(account.value.AccountBalance)) return void notice('账户余额不足，请选择其他支付方式')
    return mayTypePayPassword()
  }
  return { account, isReady }
}
