import type { ChatMessage } from '@/platform/chatClient'
import { chatTime } from './chatTime'

/** A message with the time that stands above it, '' for none. */
export interface ShownMessage extends ChatMessage {
  timeer: string
}

const PAUSE = 300
const BLOCK = 30

/** Messages that are rendered together: blocks off the screen have no layout, and unchanged ones aren't rendered again. */
export interface Block {
  key: string
  messages: ShownMessage[]
  /** Changes whenever the block has to be rendered again. */
  look: string
}

/** Only the first message, and those after a pause of five minutes, show their time. */
export function showTimes(messages: ChatMessage[]): ShownMessage[] {
  return messages.map((message, index) => {
    const isShowtime = !index || message.time - messages[index - 1].time >= PAUSE
    return { ...message, timeer: isShowtime ? chatTime(message.time * 1000) : '' }
  })
}

/**
 * Cuts a chat into blocks. `starts` has the ids of messages that begin a block, so that blocks stay the same while
 * messages are added before and after them.
 */
export function blocksOf(messages: ShownMessage[], starts: Set<string>): Block[] {
  const blocks: Block[] = []
  for (const message of messages) {
    const last = blocks.at(-1)
    if (!last || starts.has(message.ID) || last.messages.length >= BLOCK) {
      starts.add(message.ID)
      blocks.push({ key: message.ID, messages: [message], look: '' })
    } else last.messages.push(message)
  }
  for (const block of blocks)
    block.look = block.messages.map(({ ID, timeer, state = '' }) => `${ID}${timeer}${state}`).join()
  return blocks
}
