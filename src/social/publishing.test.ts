import { beforeEach, expect, test, vi } from 'vitest'
import { Handled, Lost } from '@/shell/api/errors'
import { forgetHandedOver, personal } from '@/shell/store/personal'
import { usePublishing } from './publishing'

const chooseDialog = vi.hoisted(() => vi.fn())
vi.mock('@/shell/page/dialogs', () => ({ during: (_: string, work: () => unknown) => work(), chooseDialog }))
let isOnTop = true
const page = { isOnTop: () => isOnTop, onClose: (hook: () => void) => isOnTop || hook() }
vi.mock('@/shell/page/page', () => ({ usePage: () => page }))
vi.mock('@/shell/page/navigation', () => ({ topPage: {}, navigateTo: vi.fn() }))
vi.mock('@/platform/runtime', () => ({ networkType: async () => 'wifi' }))
vi.mock('@/shell/api/request', () => ({}))
vi.mock('@/shell/rental/tripRequest', () => ({}))
const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
  removeItem: (key: string) => phone.delete(key),
})

const send = vi.fn(async () => {})
beforeEach(() => void vi.resetAllMocks())

test('a draft that failed after its author had left waits for him, and goes to nobody else', async () => {
  isOnTop = false
  const unsent = personal<string[]>(() => [])
  const publishing = usePublishing('动态', unsent)
  await expect(publishing('first', () => Promise.reject(new Lost('网络错误')), send)).rejects.toThrow(Handled)
  expect(unsent.value).toEqual(['first'])
  expect(chooseDialog).toHaveBeenCalledOnce()

  // somebody else signs in during the upload
  await expect(publishing('second', async () => forgetHandedOver(), send)).rejects.toThrow(Handled)
  expect(unsent.value).toEqual([])
  expect(chooseDialog).toHaveBeenCalledOnce()
  expect(send).not.toHaveBeenCalled()
})

test('what may be published already is published again only if its author says so', async () => {
  isOnTop = true
  const publishing = usePublishing(
    '视频',
    personal<string[]>(() => []),
  )
  const publish = () => publishing('draft', async () => 'key', send)
  send.mockRejectedValueOnce(new Lost('网络错误'))
  await expect(publish()).rejects.toThrow('in doubt')
  await expect(publish()).rejects.toThrow('looks first')
  expect(send).toHaveBeenCalledOnce()
  const AGAIN = 0
  chooseDialog.mockResolvedValueOnce(AGAIN)
  await publish()
  await publish()
  expect(send).toHaveBeenCalledTimes(3)
  expect(chooseDialog).toHaveBeenCalledTimes(3)
})
