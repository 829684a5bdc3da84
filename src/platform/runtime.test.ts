import { expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => {
  const phone = { visibilityState: 'visible', listeners: new Set<(state: { isActive: boolean }) => void>() }
  Object.assign(globalThis, { location: { origin: 'https://localhost' } })
  return phone
})
vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => true } }))
vi.mock('@capacitor/app', () => ({
  App: {
    async addListener(_: string, listener: (state: { isActive: boolean }) => void) {
      phone.listeners.add(listener)
      return { remove: () => phone.listeners.delete(listener) }
    },
  },
}))
const openUrl = vi.hoisted(() => vi.fn(async () => ({ completed: true })))
vi.mock('@capacitor/app-launcher', () => ({ AppLauncher: { openUrl } }))
import { openOutside, untilReturn } from './runtime'

const leave = () => void (phone.visibilityState = 'hidden')
function comeBack() {
  phone.visibilityState = 'visible'
  for (const hear of phone.listeners) hear({ isActive: true })
}

test('whoever comes back by hand waits no longer, and whoever is still away is waited for', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('document', phone)
  const paid = untilReturn(new Promise(resolve => setTimeout(resolve, 60500, 'paid')))
  const ended = vi.fn()
  untilReturn(new Promise(() => {})).catch(ended)
  leave()
  await vi.advanceTimersByTimeAsync(30000)
  // one app leads on to the next
  comeBack()
  leave()
  await vi.advanceTimersByTimeAsync(30000)
  expect(ended).not.toHaveBeenCalled()

  comeBack()
  await vi.advanceTimersByTimeAsync(1000)
  expect(ended).toHaveBeenCalledWith(expect.objectContaining({ reason: 'silent' }))
  await expect(paid).resolves.toBe('paid')
  expect(phone.listeners.size).toBe(0)
})

test.each([
  ['openApp.jdMobile://virtual?params={"id":1}', 'openApp.jdMobile://virtual?params={%22id%22:1}'],
  ['HTTPS://Example.com/A', 'https://example.com/A'],
])('%s reaches the phone in letters that it knows', async (address, url) => {
  await openOutside(address)
  expect(openUrl).toHaveBeenLastCalledWith({ url })
})
