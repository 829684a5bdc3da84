export interface ChatMessage {
  ID: string
  conversationID: string
  from: string
  to: string
  /** Seconds since 1970. */
  time: number
  /** Empty for kinds of messages that the app doesn't know. */
  text: string
  /** The state of an own message that is being sent or has failed. */
  state?: 'sending' | 'failed'
}

export interface Conversation {
  conversationID: string
  unreadCount: number
  userID: string
  lastMessage?: { text: string; time: number }
}

export interface ChatLogin {
  userID: string
  userSig: string
}

/** What the app needs of an instant-messaging service. Broken connections are restored automatically. */
export interface ChatClient {
  /** Resolves once everything else can be asked. */
  login(identity: ChatLogin): Promise<void>
  logout(): Promise<void>
  conversations(): Promise<Conversation[]>
  deleteConversation(conversationID: string): Promise<void>
  /** A page of messages, oldest first, and the id that asks for the page before it ('' when there is none). */
  messages(conversationID: string, count: number, before?: string): Promise<{ list: ChatMessage[]; next: string }>
  /** Rejects as 'unavailable' when nobody is signed in; no message is created then. */
  send(to: string, text: string): Promise<ChatMessage>
  markRead(conversationID: string): Promise<void>
}

export interface ChatEvents {
  /** Logged in, or back after a loss of the line: from now on messages come in, and earlier ones can be asked for. */
  ready: () => void
  received: (messages: ChatMessage[]) => void
  conversations: (list: Conversation[]) => void
  /** The login has ended without a logout; it takes a new one. */
  ended: () => void
}
