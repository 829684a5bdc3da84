import { beforeEach, expect, test, vi } from 'vitest'
import { Lost } from '@/shell/api/errors'
import { billFor } from './bill'
import { createPayment } from './creation'

/** A server that takes payments, and the network to it. */
const calm = { isPaid: false, losesAnswer: false, isCutOff: false, isDown: false }
const server = { ...calm, records: [] as object[] }
vi.mock('@/shell/api/request', () => ({
  async $request({ url, data }: { url: string; data: Record<string, any> }) {
    const answer = (Data: unknown) => ({ ErrorCode: 200, Data, Msg: '' })
    if (url.includes('CreateMembershipCardPayOrder')) {
      const record = { PayOrderID: server.records.length, OrderTypeName: data.membershipCardID, PayMoney: '-39.00' }
      if (data.payType === 4) server.records.unshift(record)
    } else if (url.includes('AddPayOutOrder')) {
      if (server.isPaid) return { ErrorCode: 500, Data: null, Msg: '该订单已支付' }
      server.isPaid = true
    } else if (server.isDown) throw new Lost('网络错误')
    else if (url.includes('GetOrdersInfo')) return answer({ ProcessStatus: server.isPaid ? 20 : 10 })
    else return answer({ List: server.records })
    server.isDown = server.isCutOff
    if (server.losesAnswer) throw new Lost('网络错误')
    return answer({ PayOrderID: 'p1' })
  },
}))
vi.mock('@/shell/api/tripRequest', () => ({ refusal: (text: string) => new Lost(text, undefined, true) }))
vi.mock('@/shell/page/navigation', () => ({ topPage: {} }))
const asked = vi.fn<(question: { content: string }) => number>()
vi.mock('@/shell/page/dialogs', () => ({
  chooseDialog: async (question: { content: string }) => asked(question),
  during: (_: string, work: () => unknown) => work(),
}))
const THAT_ONE = 2

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
  removeItem: (key: string) => phone.delete(key),
})

const method = (PayType: number) => ({ PayType, PayMethodId: '', PayPlatform: 1, PayName: '', PayIco: '' })
const [wechat, balance] = [1, 4].map(method)
const card = (cardID = 'm2') => billFor({ payOrderTypeEnum: 2, payprice: '39', cardID, GiveMemberCard: 0 })

beforeEach(() => {
  phone.clear()
  asked.mockReset()
  Object.assign(server, calm, { records: [] })
})

test('a card that the balance may have paid for is not bought again unasked, whichever way is chosen next', async () => {
  await createPayment(card(), balance, 'digest')
  server.losesAnswer = true
  await expect(createPayment(card(), balance, 'digest')).resolves.toMatchObject({ isPaid: true })
  expect(server.records).toHaveLength(2)

  // the network goes with the answer, and another card costs as much
  server.isCutOff = true
  await expect(createPayment(card(), balance, 'digest')).rejects.toThrow('没有收到结果')
  Object.assign(server, calm)
  await createPayment(card('m3'), balance, 'digest')
  asked.mockReturnValueOnce(THAT_ONE)
  await expect(createPayment(card(), wechat, '')).resolves.toMatchObject({ isPaid: true })
  expect(asked.mock.calls).toEqual([[expect.objectContaining({ content: expect.stringMatching(/m3 -39.*m2 -39/s) })]])
  // the next payment is another one, and an unpaid one causes no question
  server.losesAnswer = true
  await expect(createPayment(card(), wechat, '')).rejects.toThrow('网络错误')
  server.losesAnswer = false
  const created = { isPaid: false, payment: { PayOrderID: 'p1' } }
  await expect(createPayment(card(), wechat, '')).resolves.toMatchObject(created)
})

test('an order itself tells whether it is paid, whatever the balance counts', async () => {
  const order = billFor({ payOrderTypeEnum: 4, payprice: 0 }, ['o1', 'o2'])
  server.losesAnswer = true
  await expect(createPayment(order, wechat, '')).resolves.toMatchObject({ isPaid: true })
  server.losesAnswer = false
  await expect(createPayment(order, wechat, '')).resolves.toMatchObject({ isPaid: true })
})
