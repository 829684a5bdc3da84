import { beforeEach, expect, test, vi } from 'vitest'
import { Handled, Lost } from '@/shell/api/errors'
import type { Page } from '@/shell/page/page'
import type { AdvertRecord } from './entries'
import { needsConsent, toSpecail, toUrl } from './openTarget'

const told = vi.fn()
vi.mock('@/shell/page/dialogs', () => ({ notice: (text: string) => told(text) }))
vi.mock('@/platform/storage', () => ({ storage: { get: () => '', set: () => {} } }))
vi.mock('@/shell/settings', () => ({ MOVIE_ENTRY_URL: 'https://movies.example' }))
vi.mock('@/shell/rental/riderLogin', () => ({}))
vi.mock('@/shell/rental/riderSession', () => ({}))
vi.mock('@/shell/parts/webPage', () => ({}))
let answer: object
vi.mock('@/shell/api/call', () => ({ call: async () => answer }))

/** Rejects, since these addresses have no page. */
const navigateTo = vi.fn<(path: string) => Promise<void>>()
const page = { navigateTo } as unknown as Page
const record = (Url: string | null) => ({ Title: '', Url }) as AdvertRecord

beforeEach(() => {
  told.mockReset()
  navigateTo.mockReset().mockRejectedValue(new Handled('no such page'))
})

test.each([
  ['no record', undefined],
  ['no address', record(null)],
  ['blanks', record('  ')],
  ['an address without a page', record('/navPage/none')],
])('a tap on an entry with %s says that something is to come', async (_, entry) => {
  if (entry) expect(needsConsent(entry)).toBe(entry.Url === '/navPage/none')
  await toUrl(page, entry)
  expect(told.mock.calls).toEqual([['敬请期待']])
})

test('without an address of the ride partner no page opens', async () => {
  answer = { PersonalCarUrl: null }
  await toUrl(page, record('taking'))
  expect(told).toHaveBeenCalledWith('敬请期待')
  expect(navigateTo).not.toHaveBeenCalled()
})

test('a page that could not be loaded is no page that is to come', async () => {
  navigateTo.mockRejectedValue(new Lost('网络错误，请重试'))
  answer = { IsEnable: false, SpecialAreaId: 's&1' }
  await expect(toSpecail(page, record(' /special '))).rejects.toThrow('网络错误')
  expect(navigateTo).toHaveBeenCalledWith('/special?specialAreaId=s%261')
  expect(told).not.toHaveBeenCalled()
})
