import { expect, test } from 'vitest'
import { splitChats, unreadOf } from './conversations'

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
