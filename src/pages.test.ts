import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { pages } from './pages'
import { pages as shellPages } from './shell/pages'

test('no two pages have one address, and none is opened that is gone', () => {
  const paths = [...shellPages, ...pages].map(({ path }) => path)
  // some are opened by servers and shared links alone
  expect(paths.length).toBeGreaterThanOrEqual(251)
  expect(paths.filter((path, at) => paths.indexOf(path) < at)).toEqual([])
  const files = ['src', 'server'].flatMap(folder =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map(name => `${folder}/${name}`),
  )
  const opened = files
    .filter(name => /(?<!\.test)\.(ts|vue)$/.test(name))
    .flatMap(name => [...readFileSync(name, 'utf8').matchAll(/'((?:pages|\w+Page|trip\/\w+)\/[\w/-]+\w)['?]/g)])
  expect(opened.map(([, path]) => path).filter(path => !paths.includes(path))).toEqual([])
})
