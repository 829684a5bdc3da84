import { spawn } from 'node:child_process'
import { chromium as playwright } from '@playwright/test'
import lighthouse from 'lighthouse'
import { chromium } from './chromium.mjs'
import { ownBuild } from './ownBuild.mjs'

// Prints how fast the production build is. Nothing here passes or fails.
const debugPort = 9339
const sleep = ms => new Promise(resolve => setTimeout(resolve, ms))

const { app, port, remove } = await ownBuild()
const base = `http://127.0.0.1:${port}`
const place = ['--outDir', app, '--host', '127.0.0.1', '--port', String(port), '--strictPort', '--bypass-lock']
const server = spawn('npx', ['vite', 'preview', ...place], { stdio: 'ignore', detached: true })
const executablePath = chromium()
try {
  while (!(await fetch(base).catch(() => undefined))?.ok) await sleep(200)
  await coldStart()
  await pages()
} finally {
  process.kill(-server.pid)
  remove()
}

/** A first visit to the home tab on a slow phone with a slow network. */
async function coldStart() {
  const browser = await playwright.launch({ executablePath, args: [`--remote-debugging-port=${debugPort}`] })
  const flags = { port: debugPort, output: 'json', logLevel: 'error', onlyCategories: ['performance'] }
  const { lhr } = await lighthouse(`${base}/#/pages/pageTab/home`, flags)
  await browser.close()
  const seconds = id => `${(lhr.audits[id].numericValue / 1000).toFixed(2)} s`
  const files = lhr.audits['network-requests'].details.items
  const weight = of => `${(of.reduce((sum, file) => sum + file.transferSize, 0) / 1024).toFixed(0)} KB`
  console.log('Home tab, cold, on the phone preset')
  console.log(`  score              ${Math.round(lhr.categories.performance.score * 100)}`)
  console.log(`  largest paint      ${seconds('largest-contentful-paint')}`)
  console.log(`  blocking time      ${Math.round(lhr.audits['total-blocking-time'].numericValue)} ms`)
  console.log(`  layout shift       ${lhr.audits['cumulative-layout-shift'].numericValue.toFixed(3)}`)
  console.log(`  everything sent    ${weight(files)}`)
  console.log(`  scripts of it      ${weight(files.filter(({ resourceType }) => resourceType === 'Script'))}`)
}

/** Opening pages, scrolling a long list, and what thirty open pages weigh. */
async function pages() {
  const browser = await playwright.launch({ executablePath, args: ['--enable-precise-memory-info'] })
  const context = await browser.newContext({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
  const page = await context.newPage()
  await page.goto(`${base}/#/pages/pageTab/home`)
  await page.waitForLoadState('networkidle')
  let visit = 0
  // the same address again would be no step for the browser
  const open = path =>
    page.evaluate(
      async address => {
        const count = document.querySelectorAll('main.page').length
        const from = performance.now()
        location.hash = `#/${address}`
        const shown = () => {
          const all = document.querySelectorAll('main.page')
          return all.length > count && all[all.length - 1].querySelector('[data-screen]')?.childElementCount
        }
        while (!shown()) await new Promise(requestAnimationFrame)
        return performance.now() - from
      },
      `${path}${path.includes('?') ? '&' : '?'}visit=${++visit}`,
    )

  console.log('\nOpening a page (the second time, its script is there)')
  for (const path of [
    'pages/goodsDetail/goodsDetail?productId=p1',
    'navPage/livePage/goodsList',
    'pages/login/login',
  ]) {
    await open(path)
    await sleep(300)
    console.log(`  ${path.padEnd(48)} ${(await open(path)).toFixed(0)} ms`)
  }

  await longList(page, open)

  for (let count = await page.locator('main.page').count(); count < 30; count++)
    await open(`pages/goodsDetail/goodsDetail?productId=p${(count % 60) + 1}`)
  await sleep(1000)
  const memory = await page.evaluate(() => {
    globalThis.gc?.()
    return performance.memory.usedJSHeapSize / 1048576
  })
  console.log(`\nMemory with 30 pages open  ${memory.toFixed(0)} MB`)
  await browser.close()
}

/** A list of 1,000 goods, scrolled through at once. */
async function longList(page, open) {
  await page.route('**/Product/QueryProductList', async route => {
    const answer = await (await route.fetch()).json()
    const rows = Array.from({ length: 1000 }, (_, index) => ({
      ...answer.Data.List[index % answer.Data.List.length],
      ProductId: `b${index}`,
    }))
    await route.fulfill({ json: { ...answer, Data: { List: rows, TotalCount: rows.length } } })
  })
  await open('navPage/livePage/goodsList')
  await sleep(1500)
  const { frames, slow } = await page.evaluate(async () => {
    const scroller = [...document.querySelectorAll('main.page')].at(-1)
    let [frames, slow, last] = [0, 0, performance.now()]
    for (let step = 0; step < 300; step++) {
      scroller.scrollTop += 240
      await new Promise(requestAnimationFrame)
      const now = performance.now()
      frames++
      if (now - last > 34) slow++
      last = now
    }
    return { frames, slow }
  })
  console.log(`\nScrolling 1,000 goods: ${slow} of ${frames} frames late`)
}
