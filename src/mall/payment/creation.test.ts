import { beforeEach, expect, test, vi } from 'vitest'
import { Lost } from '@/shell/api/errors'
import { billFor } from './bill'
import { createPayment } from './creation'

/** A server that takes payments, and the network to it. */
const calm = { isPaid: false, losesAnswer: false }
const server = { ...calm, records: [] as object[] }
vi.mock('@/shell/api/request', () => ({
  async $request({ url, data }: { url: string; data: Record<string, any> }) {
    const answer = (Data: unknown) => ({ ErrorCode: 200, Data, Msg: '' })
    if (url.includes('CreateMembershipCardPayOrder')) {
      const record = { PayOrderID: server.records.length, OrderTypeName: data.membershipCardID, PayMoney: '-39.00' }
      if (data.payType === 4) server.records.unshift(record)
    } else if (url.includes('AddPayOutOrder')) server.isPaid = true
    else if (!url.includes('InitiatePayment')) return answer({ ProcessStatus: server.isPaid ? 20 : 10 })
    if (server.losesAnswer) throw new Lost('网络错误')
    return answer({ PayOrderID: 'p1' })
  },
}))
vi.mock('@/shell/rental/tripRequest', () => ({}))
vi.mock('@/shell/page/navigation', () => ({ topPage: {} }))
vi.mock('@/platform/runtime', () => ({ isOffline: async () => false }))
const asked = vi.fn<() => number | undefined>()
vi.mock('@/shell/page/dialogs', () => ({
  chooseDialog: async () => asked(),
  during: (_: string, work: () => unknown) => work(),
}))

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
  removeItem: (key: string) => phone.delete(key),
})

const method = (PayType: number) => ({ PayType, PayMethodId: '', PayPlatform: 1, PayName: '', PayIco: '' })
const [wechat, balance] = [1, 4].map(method)
const typePassword = async () => 'digest'
const card = (payprice = '39') => billFor({ payOrderTypeEnum: 2, payprice, cardID: 'm2', GiveMemberCard: 0 })

beforeEach(() => {
  phone.clear()
  asked.mockReset()
  Object.assign(server, calm, { records: [] })
})

test('a card that the balance may have paid for is not bought again unasked, whichever way is chosen next', async () => {
  server.losesAnswer = true
  await expect(createPayment(card(), balance, typePassword)).rejects.toThrow('in doubt')
  server.losesAnswer = false
  await createPayment(card('99'), balance, typePassword)
  await expect(createPayment(card(), wechat, typePassword)).rejects.toThrow('looks first')
  expect(server.records).toHaveLength(2)
  // who says that he means it isn't asked again after he has closed the pay password
  const AGAIN = 0
  asked.mockReturnValueOnce(AGAIN)
  await expect(createPayment(card(), balance, () => Promise.reject(new Error('closed')))).rejects.toThrow('closed')
  const created = { isPaid: false, payment: { PayOrderID: 'p1' } }
  await expect(createPayment(card(), wechat, typePassword)).resolves.toMatchObject(created)
})

test.each([
  ['a top-up', 5, 50],
  ['a flight that has got dearer', 10, 52],
])('%s that is ordered again is not paid again unasked', async (_, payOrderTypeEnum, price) => {
  server.losesAnswer = true
  const bill = (order: string, payprice: number) => billFor({ payOrderTypeEnum, payprice }, order)
  await expect(createPayment(bill('t1', 50), balance, typePassword)).rejects.toThrow('in doubt')
  await expect(createPayment(bill('t2', price), wechat, typePassword)).rejects.toThrow('looks first')
})

test('an order itself tells whether it is paid', async () => {
  const order = billFor({ payOrderTypeEnum: 4, payprice: 0 }, ['o1', 'o2'])
  server.losesAnswer = true
  await expect(createPayment(order, wechat, typePassword)).resolves.toMatchObject({ isPaid: true })
})
