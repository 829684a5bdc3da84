export interface ChatMessage {
  ID: string
  conversationID: string
  from: string
  to: string
  /** Seconds since 1970. */
  time: number
  /** Empty for kinds of messages that the app doesn't know. */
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

export interface ChatLogin {
  userID: string
  userSig: string
}

/** What the app asks of an instant-messaging service. A line that breaks is laid again without a word. */
export interface ChatClient {
  /** Resolves once everything else can be asked. */
  login(identity: ChatLogin): Promise<void>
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
  /** Logged in, or back after a loss of the line: from now on messages come in, and earlier ones can be asked for. */
  ready: () => void
  received: (messages: ChatMessage[]) => void
  conversations: (list: Conversation[]) => void
  /** The login has ended without a logout; it takes a new one. */
  ended: () => void
}
