import { expect, it } from 'vitest'
import { list } from '@/shell/api/record'
import { byLetter, readContact } from './contacts'
import { mobilesOf } from './phones'

it('takes every mobile number out of an address book, however it is written', () => {
  const contacts = [
    { name: '王姐', phones: ['+86 138-0013-8000', '0755-8321 0000', '139 0013 9000'] },
    { name: '物业', phones: [] },
  ]
  expect(mobilesOf(contacts)).toEqual([
    { displayName: '王姐', phone: '13800138000' },
    { displayName: '王姐', phone: '13900139000' },
  ])
})

it('puts everybody under a letter, in the order of the server', () => {
  const rows = [
    { UserName: '赵一', FirstLetter: 'Z' },
    { UserName: '安安', FirstLetter: 'a' },
    { UserName: '9527' },
    { UserName: '阿宝', FirstLetter: 'A' },
    { UserName: null, FirstLetter: null },
  ]
  const groups = byLetter(list(readContact)(rows)).filter(({ letterlist }) => letterlist.length)
  expect(groups.map(({ letter, letterlist }) => [letter, ...letterlist.map(({ user }) => user)])).toEqual([
    ['A', '安安', '阿宝'],
    ['Z', '赵一'],
    ['#', '9527', ''],
  ])
})
