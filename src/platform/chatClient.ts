export interface ChatMessage {
  ID: string
  conversationID: string
  from: string
  to: string
  /** Seconds since 1970. */
  time: number
  text: string
  /** Of an own message that is still on its way, or that nobody will get. */
  state?: 'sending' | 'failed'
}

export interface Conversation {
  conversationID: string
  unreadCount: number
  userID: string
  lastMessage?: { text: string; time: number }
}

/** What the app asks of an instant-messaging service. */
export interface ChatClient {
  login(identity: { userID: string; userSig: string }): Promise<void>
  logout(): Promise<void>
  conversations(): Promise<Conversation[]>
  deleteConversation(conversationID: string): Promise<void>
  /** A page of messages, oldest first, and the id that asks for the page before it ('' when there is none). */
  messages(conversationID: string, count: number, before?: string): Promise<{ list: ChatMessage[]; next: string }>
  /** Rejects as 'unavailable' when nobody is signed in, and no message was made. */
  send(to: string, text: string): Promise<ChatMessage>
  markRead(conversationID: string): Promise<void>
}

export interface ChatEvents {
  ready: () => void
  received: (messages: ChatMessage[]) => void
  conversations: (list: Conversation[]) => void
  /** The login has ended without a logout; it takes a new one. */
  ended: () => void
}
