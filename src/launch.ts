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
if (address ? address === paths.home : storage.get('launchFlag')) askForFirstScreen().catch(() => {})

// Starting the app keeps a slow phone busy for a while, and nothing is painted meanwhile.
const atMost = new Promise(resolve => setTimeout(resolve, 500))
void Promise.race([launchScreen(), atMost])
  .catch(() => {})
  .then(() => import('./main'))
  .then(() => sessionStorage.removeItem(RELOADED), startAgain)
