import { expect, test } from 'vitest'
import type { Rider } from '@/shell/store/riderSession'
import { isOld, isShort } from './limits'
import { siteAddress } from './site'

const now = 1_800_000_000_000
test.each([
  [null, true],
  [now - 518_400_000, false],
  [now - 518_400_001, true],
])('a sign-in of %s has to be renewed: %s', (time, old) => expect(isOld(time, now)).toBe(old))

test.each([
  [{ wallet: 0.1, deposit: 0.2, discount: 0 }, 0.3, false],
  [{ wallet: 0.1, deposit: 0.2, discount: 0 }, '0.31', true],
  [{ wallet: 0, deposit: 0, discount: 0 }, null, false],
])('%j is too little for %s: %s', (rider, payment, short) => expect(isShort(rider as Rider, payment)).toBe(short))

const record = { token: 'a', userInfo: { nickname: '小明&小红 #1', avatar: 'https://a.example/?x=1%26y' } }
test.each([
  ['https://trip.example', record, true],
  ['http://here/trip-api', record, true],
  ['http://here.example', record, false],
  ['https://trip.example', '', false],
])('the site at %s is told of %j: %s', (host, who, isTold) => {
  const [site, user] = siteAddress(host, who, 'http://here').split('?user=')
  expect(site).toBe(`${host}/h5/#/`)
  expect(user && JSON.parse(decodeURIComponent(user))).toEqual(isTold ? record : undefined)
})
