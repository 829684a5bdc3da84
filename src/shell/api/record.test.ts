import { expect, test } from 'vitest'
import { flag, id, list, number, optional, paged, record, text } from './record'

const Tag = record({ Name: text })
const Video = record({ Id: id, Title: text, Price: number, IsLike: flag, Shop: optional(id), Tags: list(Tag) })
const bare = { Id: '', Title: '', Price: 0, IsLike: false, Shop: undefined, Tags: [] }

test.each([
  ['is left out', {}, bare],
  ['is null', { Id: null, Title: null, Price: null, IsLike: null, Shop: null, Tags: null }, bare],
  [
    'comes as another kind',
    { Id: 7, Title: 2024, Price: '9.9', IsLike: '1', Shop: 0, Tags: [null, { Name: 5 }, 'x'], More: 1 },
    { Id: 7, Title: '2024', Price: 9.9, IsLike: true, Shop: 0, Tags: [{ Name: '5' }] },
  ],
  ['is nothing of what it should be', { Id: '07', Title: '', Price: '--', IsLike: 2, Tags: {} }, { ...bare, Id: '07' }],
])('a page has what it relies on when a field %s', (_, sent, read) => expect(Video(sent)).toEqual(read))

test('where there is no record there is none, and a list without rows is empty', () => {
  expect([null, undefined, '', 'no data'].map(Video)).toEqual([undefined, undefined, undefined, undefined])
  expect([null, { List: null }].map(paged(Tag))).toEqual(Array(2).fill({ List: [], TotalCount: 0 }))
  expect(paged(Tag)({ List: [null, { Name: 'a' }], TotalCount: '12' })).toEqual({
    List: [{ Name: 'a' }],
    TotalCount: 12,
  })
})
