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
      if (data.payType === 4) server.records.unshift({ PayOrderID: server.records.length, PayMoney: '-39.00' })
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
vi.mock('@/shell/page/dialogs', () => ({ alertDialog: async () => {} }))

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
})

const method = (PayType: number) => ({ PayType, PayMethodId: '', PayPlatform: 1, PayName: '', PayIco: '' })
const [wechat, balance] = [1, 4].map(method)
const card = () => billFor({ payOrderTypeEnum: 2, payprice: '39', cardID: 'm2', GiveMemberCard: 0 })

beforeEach(() => {
  phone.clear()
  Object.assign(server, calm, { records: [] })
})

test('a card that the balance has paid for is not bought again, whichever way is chosen next', async () => {
  await createPayment(card(), balance, 'digest')
  server.losesAnswer = true
  await expect(createPayment(card(), balance, 'digest')).resolves.toMatchObject({ isPaid: true })
  expect(server.records).toHaveLength(2)

  // the network goes with the answer
  server.isCutOff = true
  await expect(createPayment(card(), balance, 'digest')).rejects.toThrow('不会重复提交')
  Object.assign(server, calm)
  await expect(createPayment(card(), wechat, '')).resolves.toMatchObject({ isPaid: true })
  // whoever wants one more gets it
  await expect(createPayment(card(), wechat, '')).resolves.toMatchObject({
    isPaid: false,
    created: { PayOrderID: 'p1' },
  })
})

test('who has left while the balance was paying, and pays another way, hears that it is paid', async () => {
  const first = createPayment(card(), balance, 'digest')
  await expect(createPayment(card(), wechat, '')).resolves.toMatchObject({ isPaid: true })
  await first
  expect(server.records).toHaveLength(1)
})

test('an order itself tells whether it is paid, whatever the balance counts', async () => {
  const order = billFor({ payOrderTypeEnum: 4, payprice: 0 }, ['o1', 'o2'])
  server.losesAnswer = true
  await expect(createPayment(order, wechat, '')).resolves.toMatchObject({ isPaid: true })
  server.losesAnswer = false
  await expect(createPayment(order, wechat, '')).resolves.toMatchObject({ isPaid: true })
})
