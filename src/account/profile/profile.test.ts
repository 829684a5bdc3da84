import { expect, it } from 'vitest'
import { firstLines, numberFault, profileFault } from './profile'
import { switchFault, type Tag, withoutTag, withTag } from './tags'

it.each([
  ['小明', '', 1, ''],
  ['小-明_A1', '第一行\n第二行', 1, ''],
  ['   ', '', 1, '请输入用户昵称'],
  ['小明★', '', 1, '昵称不能输入特殊字符或表情'],
  ['小明①', '', 1, '昵称不能输入特殊字符或表情'],
  ['小明＊', '', 1, '昵称不能输入特殊字符或表情'],
  ['小明——', '', 1, '昵称不能输入特殊字符或表情'],
  ['小明', '爱骑行🚲', 1, '个人简介不能输入表情'],
  ['小明', '#骑行 & 咖啡', 0, '请选择标签'],
])('a profile of "%s", "%s" with %i tags: %s', (name, introduction, tags, fault) =>
  expect(profileFault(name, introduction, tags)).toBe(fault),
)

it('keeps eight lines of an introduction', () => {
  const eight = '1\n2\n3\n4\n5\n6\n7\n'
  expect(firstLines(eight)).toBe(eight)
  expect(firstLines(`${eight}\n9`)).toBe(eight)
})

it.each([
  ['abcd1234', true],
  ['ABCDEFGH12345678', true],
  ['abc1234', false],
  ['ABCDEFGH123456789', false],
  ['abcd 1234', false],
  ['abcd_1234', false],
  ['朔贝abcd1234', false],
])('%s as a user number: %s', (number, passes) => expect(!numberFault(number)).toBe(passes))

const tags = (shown: number, all = 10): Tag[] =>
  Array.from({ length: all }, (_, index) => ({ TagId: index, TagContent: `${index}`, isShow: index < shown }))

it.each([
  [4, 0, '最少选择4个标签'],
  [5, 0, ''],
  [2, 0, '最少选择4个标签'],
  [2, 9, ''],
  [7, 9, ''],
  [8, 9, '最多选择8个标签'],
])('with %i tags shown, switching number %i: %s', (shown, index, fault) => {
  const list = tags(shown)
  expect(switchFault(list, list[index])).toBe(fault)
})

it('shows a new tag while there is room, and takes off what cannot be deleted', () => {
  expect(withTag(99, '新')(tags(7)).at(-1)).toEqual({ TagId: 99, TagContent: '新', isShow: true })
  expect(withTag(99, '新')(tags(8)).at(-1)!.isShow).toBe(false)
  expect(withoutTag(0, true)(tags(1, 2))).toEqual(tags(1, 2).slice(1))
  expect(withoutTag(0, false)(tags(1, 2))).toEqual(tags(0, 2))
})
