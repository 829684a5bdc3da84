import { ref } from 'vue'
import { storage } from '@/platform/storage'
import { useAction } from '@/shell/action'
import { confirmDialog } from '@/shell/dialogs'
import { navigateTo } from '@/shell/navigation'
import { usePage } from '@/shell/page'
import { offerPayPassword } from '@/shell/payPassword'
import { $request } from '@/shell/request'
import type { BankCard } from '../bankCards/bankCard'

export const toCards = () => navigateTo('shopPage/withdraw/cashAccount', { state: 1 })
export const toAlipay = () => navigateTo('navPage/userInfo/binding', { ids: 1, username: '' })

/** What a withdrawal needs: a pay password, an Alipay account and, when it goes to a card, that card. */
export function usePayout(isToCard: boolean) {
  // both undefined until the server has told
  const isPayPwd = ref<boolean>()
  const AlipayUserName = ref<string>()
  const cardInfo = ref<BankCard>()

  async function getPayPwd() {
    const { ErrorCode, Data } = await $request({ url: 'PayPwd/ExistPayPwd' })
    if (ErrorCode === 200) isPayPwd.value = Data.Status
  }
  async function getAlipay() {
    const { Data } = await $request({ url: 'BindWechatOrAlipay/IfBindWechatOrAlipay', method: 'POST' })
    if (Data) AlipayUserName.value = Data.AlipayUserName ?? ''
  }
  let payPwd: Promise<void>
  let alipay: Promise<void>
  const readPayPwd = () => (payPwd = getPayPwd())
  const readAlipay = () => (alipay = getAlipay())

  const { onShow, isOnTop } = usePage()
  /** Somebody who has left meanwhile is asked nothing. */
  const confirmHere = async (content: string) => isOnTop() && confirmDialog({ title: '提示', content })
  // each asks once at a time, however often the page is shown meanwhile
  const offerPassword = useAction(async () => isOnTop() && offerPayPassword())
  const offerCard = useAction(async () => {
    if (await confirmHere('您暂未绑定银行卡,是否前往绑定')) await toCards()
  })

  let shows = 0
  async function getCard() {
    const own = ++shows
    const chosen = storage.get<BankCard>('cardInfo')
    if (chosen) return void (cardInfo.value = chosen)
    const { Data } = await $request<{ List: BankCard[] } | null>({
      url: 'UserBankCard/GetUserBankCarkPageList',
      method: 'POST',
      data: { pageIndex: 1, pageSize: 10, pageRows: 10 },
    })
    // a card may have been chosen since
    if (!Data || own !== shows) return
    cardInfo.value = Data.List[0]
    if (!cardInfo.value) await offerCard()
  }

  storage.remove('cardInfo')
  onShow(() => {
    void readPayPwd().then(() => (isPayPwd.value === false ? offerPassword() : undefined))
    void readAlipay()
    if (isToCard) void getCard()
  })

  return {
    AlipayUserName,
    cardInfo,
    /** Is there a pay password? Where there is none the user is shown the way to one. */
    async hasPayPwd() {
      // a quick tap waits for the answer that is on its way, and asks again where none came
      await payPwd.catch(readPayPwd)
      if (isPayPwd.value === false) await offerPassword()
      return isPayPwd.value
    },
    async hasAlipay() {
      await alipay.catch(readAlipay)
      if (AlipayUserName.value === '' && (await confirmHere('您暂未绑定支付宝账户，前去绑定？'))) await toAlipay()
      return !!AlipayUserName.value
    },
  }
}
