import { expect, test } from 'vitest'
import { siteAddress } from './site'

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
