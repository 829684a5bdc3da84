import type { Conversation } from '@/platform/chatClient'
import type { ChatUserInfo } from '@/shell/store/appStore'

/** A person or shop that one has a chat with, as the server knows it. */
export interface KnownPeer {
  UserId: number | string
  UserName: string
  ShopName?: string | null
  UserSig: string
  UserPicture: string
  /** 4 writes in private; friends, recommenders and shops have other numbers. */
  Betweens: number
}

export interface ChatRow {
  conversation: Conversation
  user: ChatUserInfo
}

const PRIVATE = 4

export const peerOf = ({ UserId, UserName, ShopName, UserSig, UserPicture, Betweens }: KnownPeer): ChatUserInfo => ({
  user: ShopName ? `(${ShopName}客服）` : UserName,
  ChatUserId: UserId,
  userId: UserSig,
  img: UserPicture,
  betweens: Betweens,
})

/** The chats with whom one knows, and those with others. Whom the server doesn't know is in neither. */
export function splitChats(conversations: Conversation[], peers: KnownPeer[]) {
  const byId = new Map(peers.map(peer => [peer.UserSig, peerOf(peer)]))
  const rows = conversations.flatMap((conversation): ChatRow[] => {
    const user = byId.get(conversation.userID)
    return user ? [{ conversation, user }] : []
  })
  const isPrivate = ({ user }: ChatRow) => Number(user.betweens) === PRIVATE
  return [rows.filter(row => !isPrivate(row)), rows.filter(isPrivate)]
}

export const unreadOf = (rows: ChatRow[]) => rows.reduce((sum, { conversation }) => sum + conversation.unreadCount, 0)
