import { ref } from 'vue'
import { storage } from '@/platform/storage'
import { useAction } from '@/shell/action'
import { listOf } from '@/shell/answer'
import { newest } from '@/shell/newest'
import type { Page } from '@/shell/page'
import { offerPayPassword } from '@/shell/payPassword'
import { $request } from '@/shell/request'
import type { BankCard } from '../bankCards/bankCard'

/** All that were ever asked for: one more tells that a withdrawal has arrived whose answer didn't. */
export async function countWithdrawals() {
  const lists = ['GetUserWithdrawalAuditOrder', 'GetUserWithdrawOrder'].map(action =>
    $request<{ TotalCount: number } | null>({
      url: `MyProfit/${action}`,
      method: 'POST',
      data: { pageIndex: 1, pageSize: 1, month: '' },
      showLoading: false,
    }),
  )
  return (await Promise.all(lists)).reduce((sum, { Data }) => sum + Number(Data?.TotalCount ?? 0), 0)
}

/** What a withdrawal needs: a pay password, an Alipay account and, when it goes to a card, that card. */
export function usePayout(page: Page, isToCard: boolean) {
  // both undefined until the server has told
  const isPayPwd = ref<boolean>()
  const AlipayUserName = ref<string>()
  const cardInfo = ref<BankCard>()
  const toCards = () => page.navigateTo('shopPage/withdraw/cashAccount', { state: 1 })
  const toAlipay = () => page.navigateTo('navPage/userInfo/binding', { ids: 1, username: '' })

  async function getPayPwd() {
    const { ErrorCode, Data } = await $request({ url: 'PayPwd/ExistPayPwd' })
    if (ErrorCode === 200) isPayPwd.value = !!Data?.Status
  }
  async function getAlipay() {
    const { ErrorCode, Data } = await $request({ url: 'BindWechatOrAlipay/IfBindWechatOrAlipay', method: 'POST' })
    if (ErrorCode === 200) AlipayUserName.value = Data?.AlipayUserName ?? ''
  }
  let payPwd: Promise<void>
  let alipay: Promise<void>
  const readPayPwd = () => (payPwd = getPayPwd())
  const readAlipay = () => (alipay = getAlipay())

  // each asks once at a time, however often the page is shown meanwhile
  const offerPassword = useAction(async () => offerPayPassword(page))
  const offerCard = useAction(async () => {
    if (await page.confirmDialog({ title: '提示', content: '您暂未绑定银行卡,是否前往绑定' })) await toCards()
  })

  const askForCards = newest(() =>
    $request<{ List: BankCard[] } | null>({
      url: 'UserBankCard/GetUserBankCarkPageList',
      method: 'POST',
      data: { pageIndex: 1, pageSize: 10, pageRows: 10 },
    }),
  )
  async function getCard() {
    const chosen = () => storage.get<BankCard>('cardInfo') || undefined
    cardInfo.value = chosen() ?? cardInfo.value
    if (chosen()) return
    const { ErrorCode, Data } = await askForCards()
    if (ErrorCode !== 200) return
    cardInfo.value = chosen() ?? listOf<BankCard>(Data?.List)[0]
    if (!cardInfo.value) await offerCard()
  }

  storage.remove('cardInfo')
  page.onShow(() =>
    Promise.all([
      readPayPwd().then(() => (isPayPwd.value === false ? offerPassword() : undefined)),
      readAlipay(),
      isToCard && getCard(),
    ]),
  )

  return {
    AlipayUserName,
    cardInfo,
    toCards,
    toAlipay,
    /** Is there a pay password? Where there is none the user is shown the way to one. */
    async hasPayPwd() {
      // a quick tap waits for the answer that is on its way, and asks again where none came
      await payPwd.catch(readPayPwd)
      if (isPayPwd.value === false) await offerPassword()
      return isPayPwd.value
    },
    async hasAlipay() {
      await alipay.catch(readAlipay)
      const question = { title: '提示', content: '您暂未绑定支付宝账户，前去绑定？' }
      if (AlipayUserName.value === '' && (await page.confirmDialog(question))) await toAlipay()
      return !!AlipayUserName.value
    },
  }
}
