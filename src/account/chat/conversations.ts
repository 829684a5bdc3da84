import type { Conversation } from '@/platform/chatClient'
import { id, number, record, text, type Read } from '@/shell/api/record'
import type { ChatPeer } from '@/shell/session/openChat'

/** A person or shop that one has a chat with, as the server knows it. */
export const KnownPeer = record({
  UserId: id,
  UserName: text,
  ShopName: text,
  UserSig: text,
  UserPicture: text,
  /** 4 writes in private; friends, recommenders and shops have other numbers. */
  Betweens: number,
})
export type KnownPeer = Read<typeof KnownPeer>

export interface ChatRow {
  conversation: Conversation
  user: ChatPeer
}

const PRIVATE = 4

const peerOf = ({ UserId, UserName, ShopName, UserSig, UserPicture }: KnownPeer): ChatPeer => ({
  user: ShopName ? `(${ShopName}客服）` : UserName,
  ChatUserId: UserId,
  userId: UserSig,
  img: UserPicture,
})

/** The chats with whom one knows, and those with others. Whom the server doesn't know is in neither. */
export function splitChats(conversations: Conversation[], peers: KnownPeer[]) {
  const byId = new Map(peers.map(peer => [peer.UserSig, peer]))
  const [known, others]: ChatRow[][] = [[], []]
  for (const conversation of conversations) {
    const peer = byId.get(conversation.userID)
    if (peer) (peer.Betweens === PRIVATE ? others : known).push({ conversation, user: peerOf(peer) })
  }
  return [known, others]
}

export const unreadOf = (rows: ChatRow[]) => rows.reduce((sum, { conversation }) => sum + conversation.unreadCount, 0)
