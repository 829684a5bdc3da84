import TencentCloudChat from '@tencentcloud/lite-chat/basic'
import conversations from '@tencentcloud/lite-chat/plugins/conversation'
import history from '@tencentcloud/lite-chat/plugins/message-enhancer'
import type { ChatClient, ChatEvents, ChatMessage, Conversation } from './chatClient'
import { PhoneError } from './phoneError'

const toMessage = (message: any): ChatMessage => ({
  ID: message.ID,
  conversationID: message.conversationID,
  from: message.from,
  to: message.to,
  time: message.time,
  text: message.payload?.text ?? '',
})

const toConversation = (conversation: any): Conversation => ({
  conversationID: conversation.conversationID,
  unreadCount: conversation.unreadCount,
  userID: conversation.userProfile?.userID ?? conversation.conversationID.slice(3),
  lastMessage: conversation.lastMessage && {
    text: conversation.lastMessage.messageForShow,
    time: conversation.lastMessage.lastTime,
  },
})

export function createCloudChat(SDKAppID: number, events: ChatEvents): ChatClient {
  const client = TencentCloudChat.create({ SDKAppID })
  client.setLogLevel(4)
  // without these the client lacks their functions, whatever its types say
  client.use(conversations)
  client.use(history)
  const { EVENT, TYPES } = TencentCloudChat
  client.on(EVENT.SDK_READY, events.ready)
  // the library has no name for this state
  client.on(EVENT.NET_STATE_CHANGE, ({ data }: any) => data.state === 'connected' && client.isReady() && events.ready())
  client.on(EVENT.MESSAGE_RECEIVED, (event: any) => events.received(event.data.map(toMessage)))
  client.on(EVENT.CONVERSATION_LIST_UPDATED, (event: any) => events.conversations(event.data.map(toConversation)))
  client.on(EVENT.KICKED_OUT, events.ended)
  return {
    login: async identity => void (await client.login(identity)),
    logout: async () => void (await client.logout()),
    conversations: async () => (await client.getConversationList()).data.conversationList.map(toConversation),
    deleteConversation: async id => void (await client.deleteConversation(id)),
    async messages(conversationID, _count, nextReqMessageID) {
      const { data } = await client.getMessageList({ conversationID, nextReqMessageID })
      return { list: data.messageList.map(toMessage), next: data.isCompleted ? '' : data.nextReqMessageID }
    },
    async send(to, text) {
      if (!client.isReady()) throw new PhoneError('unavailable')
      const message = client.createTextMessage({ to, conversationType: TYPES.CONV_C2C, payload: { text } })
      return toMessage((await client.sendMessage(message)).data.message)
    },
    markRead: async conversationID => void (await client.setMessageRead({ conversationID })),
  }
}
