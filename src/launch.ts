import { paths } from '@/shell/page/paths'
import { askForFirstScreen } from './mall/home/firstScreen'
import { storage } from './platform/storage'

const frame = () => new Promise(requestAnimationFrame)

/** Waits until the launch screen is on the display; a hidden window displays nothing. */
async function launchScreen() {
  await document.querySelector<HTMLImageElement>('#launch img')!.decode()
  // the display follows the drawing by a few frames
  for (let count = 0; count < 4; count++) await frame()
}

const RELOADED = 'reloaded'

/** A release replaces the files that an open or kept page names. A fresh page names the new ones. */
function startAgain(error: unknown) {
  console.error(error)
  if (navigator.onLine && !sessionStorage.getItem(RELOADED)) {
    sessionStorage.setItem(RELOADED, 'true')
    return location.reload()
  }
  const button = document.querySelector<HTMLElement>('#launch a')!
  button.style.visibility = 'visible'
  button.onclick = () => {
    location.reload()
    return false
  }
}

// a first start shows other pages before the home tab
const address = location.hash.replace(/^#?\/*/, '')
const isHome = address ? address === paths.home : storage.get('launchFlag')
const content = isHome && askForFirstScreen().catch(() => {})
const atMost = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

// Starting the app keeps a slow phone busy for a while, and nothing is painted meanwhile.
void Promise.race([launchScreen(), atMost(500)])
  .catch(() => {})
  .then(() => import('./main'))
  .then(async ({ start }) => {
    // without goods from an earlier start, those that are about to come are drawn at once
    if (!storage.get('advertProductList')) await Promise.race([content, atMost(200)])
    start()
  })
  .then(() => sessionStorage.removeItem(RELOADED), startAgain)
