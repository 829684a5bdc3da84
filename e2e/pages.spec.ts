import { expect, type Page } from '@playwright/test'
import axe from 'axe-core'
import { pages as accountPages } from '../src/account/pages'
import { pages as localPages } from '../src/local/pages'
import { pages as mallPages } from '../src/mall/pages'
import { pages as merchantPages } from '../src/merchant/pages'
import type { PageRow } from '../src/shell/page/navigation'
import { pages as shellPages } from '../src/shell/pages'
import { pages as socialPages } from '../src/social/pages'
import { pages as tripPages } from '../src/trip/pages'
import { go, open, signIn } from './person'
import { test } from './phone/phone'

const areas = { shellPages, mallPages, accountPages, localPages, tripPages, socialPages, merchantPages }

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
  'communityPage/mine/attestationS/resultPage',
]

// The phone shows a web page over it.
const covered = 'navPage/H5_trip/webView'

/** Controls and pictures without a name, which nobody who can't see them could use. */
const findNameless = (page: Page) =>
  page.evaluate(async () => {
    const { violations } = await (globalThis as unknown as { axe: typeof axe }).axe.run('main.page:not(.covered)', {
      runOnly: ['button-name', 'image-alt', 'label', 'link-name'],
    })
    return violations.flatMap(({ nodes }) => nodes.map(({ html }) => html))
  })

/** Opens the pages one after the other, and finds each with something on it and without a fault. */
async function openAll(
  page: Page,
  pages: PageRow[],
  faults: string[] = [],
  openPage: (path: string) => Promise<unknown> = path => go(page, path),
) {
  await page.evaluate(axe.source)
  page.on('pageerror', error => faults.push(error.message))
  page.on('console', message => message.type() === 'error' && faults.push(message.text()))
  for (const { path } of pages) {
    // the login page of the page before may come in between; then this one is opened again
    await expect(async () => {
      await openPage(path)
      const screen = page.locator(`main[data-page="${path}"] [data-screen]`).last()
      const isThere = () => screen.evaluate(it => !!it.textContent?.trim() || !!it.querySelector('iframe'))
      await expect.poll(isThere, { message: path, timeout: 5000 }).toBe(true)
    }).toPass()
    await page.waitForTimeout(150)
    expect([...faults, ...(await findNameless(page))], path).toEqual([])
  }
}

for (const [name, pages] of Object.entries(areas)) {
  const tried = pages.filter(({ path }) => !passing.includes(path))
  test(`${name} open without a fault, signed out`, async ({ page }) => {
    await open(page, 'pages/register/error')
    await openAll(page, tried)
  })
  test(`${name} open without a fault, signed in`, async ({ page }) => {
    await signIn(page)
    await openAll(page, tried)
  })
  test(`${name} open without a fault on a phone`, async ({ page, phone }) => {
    await signIn(page)
    const seen = tried.filter(({ path }) => path !== covered)
    await openAll(page, seen, phone.faults, phone.open)
  })
}
