import { chatIdentity, logInToChat } from '@/shell/session/chat'
import type { Page } from '@/shell/page/page'
import { askToLogin, isSignedIn } from '@/shell/session/session'
import { useAppStore } from '@/shell/store/appStore'

interface ShopOfChat {
  ShopName: string
  ShopPortraitImageUrl: string
  /** The chat id of its customer service. */
  UserSig: string
}

/** Opens the chat with a shop's customer service; `more` tells the room what the chat is about. */
export async function chatWithShop(
  { isOnTop, navigateTo }: Page,
  shop: ShopOfChat,
  more: { ChatShopId?: string } = {},
) {
  if (!isSignedIn() || !chatIdentity().userId) return askToLogin('您暂未登录，请登录')
  if (!(await logInToChat()) || !isOnTop()) return
  useAppStore().createConversationActive({
    img: shop.ShopPortraitImageUrl,
    user: `(${shop.ShopName}客服）`,
    userId: shop.UserSig,
    ...more,
  })
  await navigateTo('shopPage/message/room')
}
