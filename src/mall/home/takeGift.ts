import type { Ref } from 'vue'
import { callOnce } from '@/shell/api/once'
import { useAction } from '@/shell/page/action'
import { notice } from '@/shell/page/dialogs'
import { askForGift, type Gift } from './gift'

/** Takes the gift for new users. A file of its own, since the home tab loads it only with the offer. */
export const useGift = (gift: Ref<Gift | undefined>, onTaken?: () => void) =>
  useAction(async () => {
    if (gift.value?.IsReceiveNewUserGift) return notice('您已经领取过该礼包了')
    await callOnce(
      'User/ReceiveNewUserGift',
      {},
      { method: 'GET', changed: async () => (await askForGift())?.IsReceiveNewUserGift },
    )
    gift.value = { ...gift.value!, IsReceiveNewUserGift: true }
    onTaken?.()
  })
