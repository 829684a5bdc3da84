import { shallowRef } from 'vue'
import { mustHave, quietCall } from '@/shell/api/call'
import { flag, number, type Read, record } from '@/shell/api/record'
import { notice } from '@/shell/page/dialogs'
import { usePage } from '@/shell/page/page'
import { mayTypePayPassword, offerPayPassword } from '@/shell/session/payPassword'
import { cents } from '@/shell/text/money'
import type { Bill } from './bill'

const Account = record({
  /** Whether a pay password is set. */
  Status: flag,
  AccountBalance: number,
})

/** The user's balance, and whether it can pay a bill. */
export function useBalance(bill: Bill) {
  const page = usePage()
  const account = shallowRef<Read<typeof Account>>()
  let reading: ReturnType<typeof load>

  async function load() {
    const answer = await quietCall('PayPwd/ExistPayPwd').then(Account)
    return (account.value = mustHave(answer, '账户余额加载失败，请重试'))
  }
  const read = () => (reading = load())
  if (bill.kind) page.onShow(read)

  /** Whether the balance can pay now. If not, the user is told why. */
  async function isReady() {
    // a quick tap waits for the request in flight, and retries a failed one
    const { Status, AccountBalance } = await reading.catch(read)
    if (!Status) return void offerPayPassword(page)
    if (cents(bill.price) > cents(AccountBalance)) return void notice('账户余额不足，请选择其他支付方式')
    return mayTypePayPassword()
  }
  return { account, isReady }
}
