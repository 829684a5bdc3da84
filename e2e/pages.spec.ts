import { expect, test } from '@playwright/test'
import { pages as accountPages } from '../src/account/pages'
import { pages as localPages } from '../src/local/pages'
import { pages as mallPages } from '../src/mall/pages'
import { pages as merchantPages } from '../src/merchant/pages'
import { pages as shellPages } from '../src/shell/pages'
import { pages as socialPages } from '../src/social/pages'
import { pages as tripPages } from '../src/trip/pages'
import { open, signIn } from './person'

const areas = { shellPages, mallPages, accountPages, localPages, tripPages, socialPages, merchantPages }

test('every address is there once', () => {
  const paths = Object.values(areas).flatMap(pages => pages.map(page => page.path))
  expect(paths).toHaveLength(251)
  expect(new Set(paths).size).toBe(251)
})

// The entry page sends on at once, the maintenance page has no way out, the profile pages go on with what a login has
// begun, the chat room needs somebody to talk to, a player its video, a new phone
// number the proof of the old one, and the others are blank by design.
const passing = [
  'communityPage/loginInit/information',
  'communityPage/loginInit/label',
  'communityPage/loginInit/personalMsg',
  'pages/register/init',
  'pages/register/maintain',
  'shopPage/message/room',
  'communityPage/publish/playvideo',
  'communityPage/publish/circlevideo',
  'shopPage/member/getmember',
  'navPage/codePage/excessivePage',
  'navPage/userInfo/newPhone',
]

for (const [name, pages] of Object.entries(areas))
  for (const signedIn of [false, true]) {
    const built = pages.filter(page => page.screen && !passing.includes(page.path))
    if (!built.length) continue
    test(`${name} open without a fault, signed ${signedIn ? 'in' : 'out'}`, async ({ page }) => {
      const faults: string[] = []
      page.on('pageerror', error => faults.push(error.message))
      page.on('console', message => message.type() === 'error' && faults.push(message.text()))
      if (signedIn) await signIn(page)
      else await open(page, 'pages/register/error')
      for (const { path } of built) {
        // the login page of the page before may come in between; then this one is opened again
        await expect(async () => {
          await page.evaluate(address => (location.hash = `#/${address}`), path)
          const screen = page.locator(`main[data-page="${path}"] [data-screen]`).last()
          const isThere = () => screen.evaluate(it => !!it.textContent?.trim() || !!it.querySelector('iframe'))
          await expect.poll(isThere, { message: path, timeout: 5000 }).toBe(true)
        }).toPass()
        await page.waitForTimeout(150)
        expect(faults, path).toEqual([])
      }
    })
  }
