import { ref } from 'vue'
import { useAction } from '@/shell/page/action'
import { notice } from '@/shell/page/dialogs'
import { $request } from '@/shell/api/request'

export interface Gift {
  /** True once the user has it. */
  IsReceiveNewUserGift: boolean
  /** In yuan. */
  Amount: number
}

/** The gift for new users, of which each gets one. */
export function useGift(onReceived?: () => void) {
  const receiveMoney = ref<Gift>()

  async function getDiscounts() {
    const { Data } = await $request<Gift | null>({ url: 'User/IsReceiveNewUserGift', showLoading: false })
    return (receiveMoney.value = Data ?? undefined)
  }

  const toReceive = useAction(async () => {
    if (receiveMoney.value?.IsReceiveNewUserGift) return notice('您已经领取过该礼包了')
    const { ErrorCode, Msg } = await $request({ url: 'User/ReceiveNewUserGift' })
    if (ErrorCode !== 200) return notice(Msg)
    receiveMoney.value = { ...receiveMoney.value!, IsReceiveNewUserGift: true }
    onReceived?.()
  })

  return { receiveMoney, getDiscounts, toReceive }
}
