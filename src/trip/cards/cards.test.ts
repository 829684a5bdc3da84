import { expect, it } from 'vitest'
import { memberCard } from './cards'
import { receiverFault } from './receiver'
import { watchRecords } from './watchRecords'

it.each([
  [-5, undefined],
  [0, undefined],
  [1, '朔贝青铜卡'],
  [1.5, '朔贝白银卡'],
  [500, '朔贝白银卡'],
  [500.01, '朔贝黄金卡'],
  [1000, '朔贝黄金卡'],
  [1000.01, '朔贝铂金卡'],
])('%d yuan are a card: %s', (amount, name) => expect(memberCard(amount)?.name).toBe(name))

it.each([
  ['', '手机号码不能为空'],
  ['1380000a', '请输入合适的11位手机号码'],
  ['1380000000', '你输入手机号码格式有误!'],
  ['12800000000', '你输入手机号码格式有误!'],
  ['13800000000', '不能转赠是自己'],
  ['19900000000', ''],
])('says of the receiver %j: %s', (phone, fault) => expect(receiverFault(phone, '13800000000')).toBe(fault))

it('knows a command by the new record like it, whatever else has come meanwhile', async () => {
  const old = { createTime: '2026-05-01 10:00:00', frequency: 10 }
  let records = [old]
  const find = await watchRecords(
    async () => records,
    ({ frequency }) => frequency === 10,
  )
  records = [{ createTime: '2026-05-01 10:00:09', frequency: 30 }, old]
  expect(await find()).toBeUndefined()
  records = [{ createTime: '2026-05-01 10:00:12', frequency: 10 }, ...records]
  expect(await find()).toMatchObject({ ok: true })
})
