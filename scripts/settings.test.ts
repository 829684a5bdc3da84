import { readFileSync } from 'node:fs'
import { describe, expect, it } from 'vitest'
import { readSettings, settings } from './settings'

/** A valid value for each setting that is needed so. */
const sample = (need: string, value: string, others = {}) => {
  const names = Object.entries(settings).filter(([, setting]) => setting.need === need)
  return { ...Object.fromEntries(names.map(([name]) => [name, value])), ...others }
}
const servers: Record<string, string> = sample('always', 'https://shop.cn/app', {
  VITE_SOCKET_URL: 'wss://shop.cn/ws',
  VITE_MAP_TILES: 'https://{s}.map.cn/{z}/{x}/{y}.png',
})
const codes = sample('customers', '1400000000', {
  VITE_TRIP_OLDER_URL: 'https://trip.cn/older',
  VITE_MOVIE_ENTRY_URL: 'https://movies.cn',
  VITE_BACK_OFFICE_URL: 'https://merchants.cn',
})
const phones = sample('phones', 'a1b2c3', { VITE_WECHAT_UNIVERSAL_LINK: 'https://shop.cn/wechat/' })
const trials = Object.fromEntries(
  Object.entries(servers).map(([name, address]) => [name, address.replace(/\w+\.cn/, 'shop.test')]),
)
const others = Object.keys({ ...servers, ...codes }).filter(name => name !== 'VITE_TRIP_OLDER_URL')
const namesIn = (faults: string[]) => faults.map(fault => fault.split(' ')[0])

describe('a build is refused for', () => {
  it.each([
    ['nothing while the local services stand in', {}, false, []],
    ['everything on phones, which have no local services', {}, true, Object.keys({ ...servers, ...codes, ...phones })],
    ['the others when a single server is real', { VITE_TRIP_OLDER_URL: 'https://trip.cn' }, false, others],
    ['nothing on the web with all that it needs', { ...servers, ...codes }, false, []],
    ['nothing on phones with all that they need', { ...servers, ...codes, ...phones }, true, []],
    ['nothing on trial with the addresses alone', trials, true, []],
    ['what phones need', { ...servers, ...codes }, true, Object.keys(phones)],
    ['codes that servers ask for', servers, false, Object.keys(codes)],
    ['an address that is missing', { ...trials, VITE_MAP_URL: '' }, false, ['VITE_MAP_URL']],
    ['a plain line', { ...trials, VITE_TRIP_URL: 'http://shop.test' }, false, ['VITE_TRIP_URL']],
    ['a plain socket', { ...trials, VITE_SOCKET_URL: 'ws://shop.test' }, false, ['VITE_SOCKET_URL']],
    ['tiles without a place', { ...trials, VITE_MAP_TILES: 'https://shop.test/{z}/{x}' }, false, ['VITE_MAP_TILES']],
    ['an address that nothing can follow', { ...trials, VITE_BASE_DNS: 'https://a.test/#/' }, false, ['VITE_BASE_DNS']],
  ])('%s', (_, given, isForPhones, faults) =>
    expect(namesIn(readSettings(given, isForPhones).faults).sort()).toEqual(faults.sort()),
  )
})

it('an address counts the same with a slash too many', () => {
  const slashed = { ...trials, VITE_CABINET_URL: 'https://shop.test/cabinets//' }
  expect(readSettings(slashed, false).values).toMatchObject({ VITE_CABINET_URL: 'https://shop.test/cabinets' })
})

it("the locks' code is in the app alone", () => {
  expect(readSettings(phones, false).values.VITE_LOCK_CODE).toBe('')
  expect(readSettings(phones, true).values.VITE_LOCK_CODE).toBe('a1b2c3')
})

it('the README names every setting, and no other', () => {
  const names = readFileSync('README.md', 'utf8').match(/VITE_\w+/g)
  expect(new Set(names)).toEqual(new Set(Object.keys(settings)))
})
