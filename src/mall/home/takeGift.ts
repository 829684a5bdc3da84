import type { Ref } from 'vue'
import { granted, once } from '@/shell/api/once'
import { notice } from '@/shell/page/dialogs'
import { useAction } from '@/shell/page/action'
import { askForGift, type Gift } from './gift'

/** Takes the gift for new users; the home tab, which only offers it, starts without this. */
export const useGift = (gift: Ref<Gift | undefined>, onTaken?: () => void) =>
  useAction(async () => {
    if (gift.value?.IsReceiveNewUserGift) return notice('您已经领取过该礼包了')
    const command = { url: 'User/ReceiveNewUserGift', method: 'GET' }
    granted(await once(command, { changed: async () => (await askForGift())?.IsReceiveNewUserGift }))
    gift.value = { ...gift.value!, IsReceiveNewUserGift: true }
    onTaken?.()
  })
