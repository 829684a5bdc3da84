import { beforeEach, expect, test, vi } from 'vitest'
import type { Page } from '@/shell/page/page'
import { openCode } from './scan'

const sent = vi.hoisted(() => vi.fn())
const renewed = vi.hoisted(() => vi.fn())
vi.mock('@/shell/rental/tripCall', () => ({ tripCommand: async (...call: unknown[]) => sent(...call) }))
vi.mock('@/shell/page/dialogs', () => ({ notice: vi.fn() }))
vi.mock('@/shell/page/navigation', () => ({ findRow: async () => undefined }))
vi.mock('@/shell/rental/riderLogin', () => ({
  ensureRider: async () => true,
  theRider: async () => ({ id: 1 }),
  tripLogins: renewed,
}))
vi.mock('@/shell/session/session', () => ({ isSignedIn: () => true }))
vi.mock('@/shell/settings', () => ({}))
vi.mock('@/shell/rental/riderSession', () => ({ useTrips: () => ({ shopInfo: {} }) }))
vi.mock('@/platform/runtime', () => ({}))
vi.mock('@/platform/scanner', () => ({}))
vi.mock('./miniProgram', () => ({}))
vi.mock('./rental', () => ({ bindShop: async () => '1' }))

const question = vi.fn<() => Promise<boolean>>()
const page = { confirmDialog: question, alertDialog: vi.fn(), navigateTo: vi.fn() } as unknown as Page
beforeEach(() => void vi.clearAllMocks())

test.each([
  ['https://a.cn/r?vuid=3', '/MemberGroup/update', { userId: 1, virtualId: '3' }, 1],
  ['https://a.cn/r?userId=7&shopId=1', '/MemberUser/updateSalesman', { id: 1, salesman: '7' }, 0],
])('a link with the code %s binds the rider only with his consent', async (text, path, fields, renewals) => {
  question.mockResolvedValueOnce(false)
  await openCode(page, text, 'shop')
  expect(sent).not.toHaveBeenCalled()
  question.mockResolvedValueOnce(true)
  await openCode(page, text, 'shop')
  await vi.waitFor(() => expect(sent).toHaveBeenCalledWith(path, fields))
  // a group gives him another identity there
  expect(renewed).toHaveBeenCalledTimes(renewals)
})

test('a link to a shop asks nothing', async () => {
  await openCode(page, 'https://a.cn/r?shopId=1', 'shop')
  expect(question).not.toHaveBeenCalled()
  expect(page.navigateTo).toHaveBeenCalled()
})
