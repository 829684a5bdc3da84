import { expect, test, vi } from 'vitest'
import { Handled, Lost } from '@/shell/api/errors'
import { forgetHandedOver, personal } from '@/shell/store/personal'
import { usePublishing } from './publishing'

const chooseDialog = vi.hoisted(() => vi.fn())
vi.mock('@/shell/page/dialogs', () => ({ during: (_: string, work: () => unknown) => work(), chooseDialog }))
/** A page that the user has left. */
const page = { isOnTop: () => false, onClose: (hook: () => void) => hook() }
vi.mock('@/shell/api/once', () => ({
  once: (_: string, { prepare }: { prepare: () => Promise<void> }, send: () => unknown) => prepare().then(send),
}))
vi.mock('@/shell/page/page', () => ({ usePage: () => page }))

test('a draft that failed after its author had left waits for him, and goes to nobody else', async () => {
  const unsent = personal<string[]>(() => [])
  const publishing = usePublishing({ name: '动态' }, unsent)
  const send = vi.fn()
  await expect(publishing('first', () => Promise.reject(new Lost('网络错误')), send)).rejects.toThrow(Handled)
  expect(unsent.value).toEqual(['first'])
  expect(chooseDialog).toHaveBeenCalledOnce()

  // somebody else signs in during the upload
  await expect(publishing('second', async () => forgetHandedOver(), send)).rejects.toThrow(Handled)
  expect(unsent.value).toEqual([])
  expect(chooseDialog).toHaveBeenCalledOnce()
  expect(send).not.toHaveBeenCalled()
})
