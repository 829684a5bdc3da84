import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { homeRow } from './mall/home/row'
import { pages } from './pages'
import { pages as shellPages } from './shell/pages'

test('every address in the code has its page', () => {
  const known = new Set([...pages, ...shellPages, homeRow].map(({ path }) => path))
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(path =>
    /(?<!\.test)\.(ts|vue)$/.test(path),
  )
  const addresses = files.flatMap(path =>
    [
      ...readFileSync(join('src', path), 'utf8').matchAll(
        /['"`]\/?((?:pages|navPage|shopPage|communityPage|trip\/pages)\/(?!static)[\w/-]+)/g,
      ),
    ].map(([, address]) => address),
  )
  expect(addresses.length).toBeGreaterThan(200)
  expect([...new Set(addresses)].filter(address => !known.has(address))).toEqual([])
})
