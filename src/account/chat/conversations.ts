import type { Conversation } from '@/platform/chatClient'
import { id, number, type Read, record, text } from '@/shell/api/record'
import type { ChatPeer } from '@/shell/session/openChat'

/** The person or shop of a chat. */
export const KnownPeer = record({
  UserId: id,
  UserName: text,
  ShopName: text,
  UserSig: text,
  UserPicture: text,
  /** `PRIVATE`, or another number for friends, recommenders and shops. */
  Betweens: number,
})
export type KnownPeer = Read<typeof KnownPeer>

export interface ChatRow extends Conversation {
  user: ChatPeer
}

/** How the server calls a chat with a stranger. */
export const PRIVATE = 4

const peerOf = ({ UserId, UserName, ShopName, UserSig, UserPicture }: KnownPeer): ChatPeer => ({
  user: ShopName ? `(${ShopName}客服）` : UserName,
  ChatUserId: UserId,
  userId: UserSig,
  img: UserPicture,
})

/** The chats with friends and shops, and those with strangers. Peers that the server doesn't know are in neither. */
export function splitChats(conversations: Conversation[], peers: KnownPeer[]) {
  const byId = new Map(peers.map(peer => [peer.UserSig, peer]))
  const [known, others]: ChatRow[][] = [[], []]
  for (const conversation of conversations) {
    const peer = byId.get(conversation.userID)
    if (peer) (peer.Betweens === PRIVATE ? others : known).push({ ...conversation, user: peerOf(peer) })
  }
  return [known, others]
}

export const unreadOf = (rows: ChatRow[]) => rows.reduce((sum, { unreadCount }) => sum + unreadCount, 0)
