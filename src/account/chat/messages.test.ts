import { expect, test } from 'vitest'
import { splitChats, unreadOf } from './conversations'
import { blocksOf, showTimes } from './messages'

const messagesAt = (...times: number[]) =>
  times.map((time, index) => ({ ID: `m${time}-${index}`, conversationID: 'C2Ca', from: 'a', to: 'b', text: '', time }))

test('the first message shows its time, and those after five quiet minutes', () => {
  const shown = showTimes(messagesAt(1000, 1299, 1599, 1500, 1801))
  expect(shown.map(({ timeer }) => !!timeer)).toEqual([true, false, true, false, true])
})

test('a block stays as it is while the chat grows at both ends', () => {
  const all = messagesAt(...Array.from({ length: 90 }, (_, index) => 1000 + index))
  const starts = new Set<string>()
  const keys = (from: number, to: number) => blocksOf(showTimes(all.slice(from, to)), starts).map(({ key }) => key)
  const [block] = keys(45, 60)
  expect(keys(30, 60)).toEqual([all[30].ID, block])
  expect(keys(30, 90).slice(0, 2)).toEqual([all[30].ID, block])
  const blocks = blocksOf(showTimes(all), starts)
  expect(blocks.flatMap(({ messages }) => messages)).toHaveLength(90)
})

test('chats are told apart by how one knows the other, and strangers to the server are in neither list', () => {
  const chats = ['shop1', 'u1', 'u2', 'u3'].map((userID, index) => ({
    conversationID: `C2C${userID}`,
    userID,
    unreadCount: index + 1,
  }))
  const peer = { UserId: 1, UserName: '小红', ShopName: '', UserPicture: '' }
  const [known, others] = splitChats(chats, [
    { ...peer, UserSig: 'shop1', ShopName: '茶铺', Betweens: 0 },
    { ...peer, UserSig: 'u1', Betweens: 2 },
    { ...peer, UserSig: 'u2', Betweens: 4 },
  ])
  expect(known.map(({ user }) => user.user)).toEqual(['(茶铺客服）', '小红'])
  expect([unreadOf(known), unreadOf(others)]).toEqual([3, 3])
})
