import { during } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { logInToChat } from '@/shell/session/chat'
import { openChat } from '@/shell/session/openChat'
import { askToLogin, isSignedIn } from '@/shell/session/session'

interface ShopOfChat {
  ShopName: string
  ShopPortraitImageUrl: string
  /** The chat id of its customer service. */
  UserSig: string
}

/** Opens the chat with a shop's customer service; `more` is for the chat room. */
export async function chatWithShop(page: Page, shop: ShopOfChat, more: { ChatShopId?: string } = {}): Promise<void> {
  if (!isSignedIn()) return askToLogin('您暂未登录，请登录')
  if (await during('正在连接客服...', logInToChat, 800)) {
    const user = `(${shop.ShopName}客服）`
    return openChat(page, { user, userId: shop.UserSig, img: shop.ShopPortraitImageUrl, ...more })
  }
  const isAgain = await page.confirmDialog({ content: '客服暂时连接不上，请稍后再试', confirmText: '重试' })
  if (isAgain) await chatWithShop(page, shop, more)
}
