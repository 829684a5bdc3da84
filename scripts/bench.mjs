import { spawn } from 'node:child_process'
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium as playwright } from '@playwright/test'
import { chromium } from './chromium.mjs'
import { ownBuild } from './ownBuild.mjs'

// Prints how fast the production build is, for the prepared account and on a processor slowed four times. Nothing here
// passes or fails. In ms stands how long the page kept the processor, which is the same on a busy machine; in s stands
// what a person waits.
const seconds = ms => (ms / 1000).toFixed(2)
const sleep = ms => new Promise(resolve => setTimeout(resolve, ms))
const phone = {
  viewport: { width: 375, height: 812 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
}

/** The other tabs, and what people open most. */
const often = [
  'pages/pageTab/community',
  'pages/vertical-swiper/vertical-swiper',
  'pages/pageTab/chat',
  'pages/pageTab/min',
  'pages/goodsDetail/goodsDetail?productId=p1',
  'navPage/livePage/goodsList',
  'navPage/seachPage/seach',
  'pages/car/car',
  'shopPage/orderModule/affirmOrder?productId=p6&productSpecsId=p6-1&shopId=s1&number=1',
  'shopPage/orderModule/order',
  'shopPage/orderModule/orderDetail?orderid=o7',
  'navPage/localityPage/index',
  'navPage/localityPage/shopDetails?shopId=n5',
  'communityPage/lifepay/lifepayhome',
  'shopPage/thirdparty/telcharge',
  'navPage/ticket/index',
  'navPage/taking/taking',
  'trip/pages/index/index',
  'trip/pages/MyNewBattery/MyNewBattery',
  'trip/pages/mine/mine',
  'shopPage/message/book',
  'communityPage/publish/circle',
  'navPage/present/task',
  'shopPage/minechildren/mineearnings',
]

const { app, port, remove } = await ownBuild()
const base = `http://127.0.0.1:${port}`
const HOME = `${base}/#/pages/pageTab/home`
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
  const browser = await playwright.launch({ executablePath })
  const { scripts, all, shift } = await firstVisit(browser)
  const copy = await copyOfHome(browser)
  const visits = { home: [], copy: [] }
  for (let count = 0; count < 7; count++) {
    visits.home.push(await firstScreen(browser, HOME))
    visits.copy.push(await firstScreen(browser, copy))
  }
  await browser.close()
  const wait = of => middle(visits[of].map(({ wait }) => wait))
  console.log('Home tab, cold, on a slow phone with a slow network')
  console.log(
    `  first screen       ${seconds(wait('home'))} s, ${(wait('home') / wait('copy')).toFixed(2)} times the limit`,
  )
  console.log(`  the limit          ${seconds(wait('copy'))} s, for the same content as a page without scripts`)
  console.log(`  work until then    ${middle(visits.home.map(({ work }) => work)).toFixed(0)} ms`)
  console.log(`  layout shift       ${shift.toFixed(3)}`)
  console.log(`  everything sent    ${all} KB`)
  console.log(`  scripts of it      ${scripts} KB`)
}

/** What is sent until the home tab rests, and how far its parts have moved by then. */
async function firstVisit(browser) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  const files = []
  page.on('requestfinished', file => files.push(file))
  await page.goto(HOME)
  await page.waitForLoadState('networkidle')
  const shift = await page.evaluate(() => {
    const observer = new PerformanceObserver(() => {})
    observer.observe({ type: 'layout-shift', buffered: true })
    return observer.takeRecords().reduce((sum, { value }) => sum + value, 0)
  })
  const sizes = await Promise.all(files.map(file => file.sizes()))
  await context.close()
  const weight = isCounted => {
    const counted = sizes.filter((_, index) => isCounted(files[index]))
    const bytes = counted.reduce((sum, size) => sum + size.responseHeadersSize + size.responseBodySize, 0)
    return (bytes / 1024).toFixed(0)
  }
  return { shift, all: weight(() => true), scripts: weight(file => file.resourceType() === 'script') }
}

/** Puts what the first screen shows beside the app, without scripts and with only the styles that it uses. */
async function copyOfHome(browser) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  await page.coverage.startCSSCoverage()
  await page.goto(HOME)
  await page.getByRole('button', { name: '取消' }).click()
  // the other slides come when the tab has settled
  await sleep(1500)
  await page.waitForLoadState('networkidle')
  const sheets = await page.coverage.stopCSSCoverage()
  const styles = sheets.flatMap(({ text, ranges }) => ranges.map(({ start, end }) => text.slice(start, end)))
  const body = await page.evaluate(() => {
    for (const part of document.querySelectorAll('script, #launch')) part.remove()
    for (const row of document.querySelectorAll('main.page .rows > *'))
      if (row.getBoundingClientRect().top > innerHeight) row.remove()
    return document.body.innerHTML
  })
  await context.close()
  const head = `<meta charset="UTF-8"><meta name="viewport" content="width=device-width"><style>${styles.join('')}</style>`
  writeFileSync(
    join(app, 'copy.html'),
    `<!doctype html><html lang="zh-CN"><head>${head}</head><body>${body}</body></html>`,
  )
  return `${base}/copy.html`
}

/** Until everything on the first screen is there, its pictures too, on a network as slow as that of the preset. */
async function firstScreen(browser, address) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  const devtools = await slowDown(page)
  const kilobits = speed => (speed * 1024) / 8
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: kilobits(1638),
    uploadThroughput: kilobits(675),
  })
  let wait = 0
  const work = await workOf(devtools, async () => {
    await page.goto(address, { waitUntil: 'commit' })
    const isComplete = () => {
      const seen = what =>
        [...document.querySelectorAll(`main.page ${what}`)].filter(part => {
          const { top, bottom, left, right, width } = part.getBoundingClientRect()
          return width && top < 760 && bottom > 0 && left < 375 && right > 0
        })
      const isDrawn = seen('.rows img').length > 1 && !seen('.animate-pulse').length
      return isDrawn && seen('img').every(({ complete, naturalWidth }) => complete && naturalWidth) && performance.now()
    }
    wait = await (await page.waitForFunction(isComplete, undefined, { polling: 30 })).jsonValue()
  })
  await context.close()
  return { wait, work }
}

async function slowDown(page) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  return devtools
}

/** How long the page keeps the processor while something is done, in ms. */
async function workOf(devtools, act) {
  const total = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
  const before = await total()
  await act()
  return (await total()) - before
}
function middle(numbers) {
  return numbers.toSorted((one, other) => one - other)[numbers.length >> 1]
}

/** What the phone of the prepared account remembers of its login. */
async function login() {
  const call = async (path, data) => {
    const headers = { 'content-type': 'application/json' }
    const answer = await fetch(`${base}/api/${path}`, { method: 'POST', headers, body: JSON.stringify(data) })
    return {
      answer: (await answer.json()).Data,
      message: decodeURIComponent(answer.headers.get('x-text-message') ?? ''),
    }
  }
  const account = '13800000000'
  const { message } = await call('Login/GetPhoneCode', { phone: account, codeType: 1 })
  const { answer } = await call('Login/PhoneLogin', { phone: account, code: /验证码 (\d{6})/.exec(message)[1] })
  const { Token, UserSig, IMSig } = answer.Data
  return { Token, userInfo: JSON.stringify({ userId: UserSig, userSig: IMSig }), launchFlag: true, isCheck: true }
}

/** The app with its home tab, on a slow phone. */
async function start(context) {
  const page = await context.newPage()
  await page.goto(HOME)
  await page.waitForLoadState('networkidle')
  const devtools = await slowDown(page)
  let visit = 0
  /** Opens a page, and tells how much work it was until nothing on it stands in for what is to come. */
  const open = address =>
    workOf(devtools, () =>
      page.evaluate(
        async ({ path, query }) => {
          const top = () => document.querySelector('main.page:not(.covered)')
          const [before, from] = [top(), performance.now()]
          location.hash = `#/${path}?${query}`
          const isThere = () => {
            const screen = top() !== before && top()?.querySelector('[data-screen]')
            if (!screen?.childElementCount) return false
            const waits = [...screen.querySelectorAll('[role=status], .animate-pulse')]
            return !waits.some(part => /pulse/.test(part.className) || /加载中/.test(part.textContent))
          }
          while (!isThere() && performance.now() - from < 10000) await new Promise(requestAnimationFrame)
        },
        // the same address again would be no step for the browser
        { path: address.split('?')[0], query: `${address.split('?')[1] ?? ''}&visit=${++visit}` },
      ),
    )
  return { page, devtools, open }
}

/** Opening pages, scrolling long lists, and what thirty open pages weigh. */
async function pages() {
  const browser = await playwright.launch({ executablePath })
  const context = await browser.newContext(phone)
  await context.addInitScript(
    values => {
      for (const name in values) localStorage.setItem(name, JSON.stringify(values[name]))
    },
    await login(),
  )

  console.log('\nFrom the tap to the content, for who opens the page first')
  for (const path of often) {
    const works = []
    for (let count = 0; count < 5; count++) {
      const { page, open } = await start(context)
      works.push(await open(path))
      await page.close()
    }
    console.log(`  ${path.split('?')[0].padEnd(44)} ${middle(works).toFixed(0)} ms`)
  }

  const { page, devtools, open } = await start(context)
  /** Answers of a call have so many rows. */
  const lengthen = (length, call, list, id) =>
    page.route(`**/${call}`, async route => {
      const answer = await (await route.fetch()).json()
      const some = list ? answer.Data[list] : answer.Data
      const rows = Array.from({ length }, (_, index) => ({ ...some[index % some.length], [id]: `b${index}` }))
      const Data = list ? { ...answer.Data, [list]: rows, TotalCount: rows.length } : rows
      await route.fulfill({ json: { ...answer, Data } })
    })

  const FRAMES = 300
  console.log('\nA frame while 1,000 rows scroll (a screen shows sixty in a second, one every 16.7 ms)')
  const scroll = async (name, path, call, list, id) => {
    await lengthen(1000, call, list, id)
    await open(path)
    await sleep(2000)
    const work = await workOf(devtools, () =>
      page.evaluate(async frames => {
        const shown = document.querySelector('main.page:not(.covered)')
        const scroller = [shown, ...shown.querySelectorAll('.overflow-y-auto')].find(
          box => box.scrollHeight > box.clientHeight + 100,
        )
        for (let step = 0; step < frames; step++) {
          scroller.scrollTop += 240
          await new Promise(requestAnimationFrame)
        }
      }, FRAMES),
    )
    console.log(`  ${name.padEnd(12)} ${(work / FRAMES).toFixed(1)} ms`)
  }
  const tomorrow = new Date(Date.now() + 86400000).toISOString().slice(0, 10)
  const flights = `navPage/ticket/list?FromCode=SZX&ToCode=PEK&QueryDate=${tomorrow}`
  await scroll('goods', 'navPage/livePage/goodsList', 'Product/QueryProductList', 'List', 'ProductId')
  await scroll('orders', 'shopPage/orderModule/order', 'Orders/GetOrdersList', 'List', 'OrdersId')
  await scroll('contacts', 'shopPage/message/book', 'IM/GetFriendList', '', 'UserId')
  await scroll('flights', flights, 'Aircraft/GetAircraftLinesList', 'AircraftLinesList', 'FlightNo')

  for (let count = await page.locator('main.page').count(); count < 30; count++)
    await open(`pages/goodsDetail/goodsDetail?productId=p${(count % 60) + 1}`)
  console.log(`\nMemory with 30 pages open  ${(await memory(devtools)).toFixed(0)} MB`)

  await lengthen(200, 'Community/GetCommunityDynamicPageList', 'List', 'Id')
  await open('communityPage/publish/circle')
  await sleep(2000)
  // looking for it is work too
  const menu = await page.locator('main.page:not(.covered) article [aria-label=更多]').nth(2).elementHandle()
  const taps = []
  // a frame is there when the next one begins
  const drawn = () => page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done))))
  for (let count = 0; count < 9; count++)
    taps.push(await workOf(devtools, () => menu.evaluate(button => button.click()).then(drawn)))
  console.log(`\nA tap in a list of 200 posts  ${middle(taps).toFixed(0)} ms`)

  await lengthen(60, 'Video/GetVideoList', 'List', 'VideoId')
  await swipeVideos(page, devtools)
  await browser.close()
}

/** In MB, without what nobody needs any more. */
async function memory(devtools) {
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1048576
}

/** Fifty swipes through the feed of videos: how much work they are, what is seen at once, and what is left of them. */
async function swipeVideos(page, devtools) {
  await page.evaluate(() => (location.hash = '#/pages/vertical-swiper/vertical-swiper'))
  const touch = (type, y) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 180, y }] : [] }).then(() => sleep(12))
  /** Moves to the next video. Tells whether it came with a picture, and when it played. */
  async function swipe() {
    const seen = page.evaluate(async () => {
      const current = () => document.querySelector('main.page:not(.covered) article:not([inert])')
      const before = current()
      const from = performance.now()
      let [last, arrived, hadPicture] = [from, 0, false]
      while (last - from < 5000) {
        const now = await new Promise(requestAnimationFrame)
        last = now
        const [video, picture] = ['video', 'img'].map(kind => current()?.querySelector(kind))
        if (!arrived && current() !== before) {
          arrived = now
          hadPicture = video.readyState > 1 || (picture.complete && picture.naturalWidth > 0)
        }
        if (arrived && video.currentTime > 0) return { hadPicture, wait: now - arrived }
      }
      return { hadPicture, wait: Infinity }
    })
    await touch('touchStart', 600)
    for (let step = 1; step <= 10; step++) await touch('touchMove', 600 - step * 30)
    await touch('touchEnd')
    return seen
  }
  await sleep(2000)
  for (let count = 0; count < 5; count++) await swipe()
  const before = await memory(devtools)
  const swipes = []
  const works = []
  for (let count = 0; count < 50; count++)
    works.push(await workOf(devtools, () => swipe().then(told => swipes.push(told))))
  const waits = swipes.map(({ wait }) => wait)
  console.log('\nFifty swipes through the videos')
  console.log(`  work for each      ${middle(works).toFixed(0)} ms, ${Math.max(...works).toFixed(0)} at most`)
  console.log(`  first frame there  ${swipes.filter(({ hadPicture }) => hadPicture).length} of 50`)
  console.log(`  plays after        ${seconds(middle(waits))} s, ${seconds(Math.max(...waits))} at most`)
  console.log(`  memory             ${before.toFixed(1)} MB before, ${(await memory(devtools)).toFixed(1)} MB after`)
}
