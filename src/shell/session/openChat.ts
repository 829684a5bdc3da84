import { notice } from '../page/dialogs'
import type { Page } from '../page/page'
import { personal } from '../store/personal'
import { chatIdentity } from './identity'

/** Who is on the other side of a chat: a person, or the customer service of a shop. */
export interface ChatPeer {
  /** The id in the chat, which servers call UserSig. */
  userId: string
  user?: string
  img?: string
  /** The id in the rest of the app. A shop has none. */
  ChatUserId?: string | number
  /** Known when the chat was opened on the shop's own page. */
  ChatShopId?: string
}

/** What the goods page tells of a product that somebody asks the shop about. */
export interface ChatGoods {
  ProductId: string | number
  ProductName: string
  ProductDescribe?: string | null
  ProductImageList?: { ImagePath: string }[] | null
  ActiveProductType?: number
  ActivityPrice?: number
  MemberPrice?: number
  Price?: number
  ShopId?: string | number
  /** The shop's id in the chat. */
  UserSig?: string
}

/** With whom the room that opens next is a chat. */
export const nextPeer = personal<ChatPeer | undefined>(() => undefined)
/** What a shop was asked about last. The chat with that shop offers it. */
export const goodsAskedAbout = personal<ChatGoods | undefined>(() => undefined)

/** Opens the chat with a person or shop. `direct`: from his card, so that he may be a stranger to the user. */
export async function openChat({ navigateTo }: Pick<Page, 'navigateTo'>, peer: ChatPeer, query?: { direct: 1 }) {
  if (!peer.userId) return notice('暂时无法联系对方')
  if (peer.userId === chatIdentity().userId) return notice('不能和自己聊天')
  nextPeer.value = peer
  await navigateTo('shopPage/message/room', query)
}
