import '@/platform/olderPhones'
import './app.css'
import { createApp } from 'vue'
import HomePage from '@/mall/home/HomePage.vue'
import { homeRow } from '@/mall/home/row'
import { Failed, Handled } from '@/shell/api/errors'
import { tellOfFailure } from '@/shell/api/request'
import { addressForInvited } from '@/shell/landing/invited'
import { workInBackground } from '@/shell/launch/background'
import EntryPage from '@/shell/launch/EntryPage.vue'
import { type PageRow, startNavigation } from '@/shell/page/navigation'
import { paths } from '@/shell/page/paths'
import { pages as shellPages } from '@/shell/pages'
import App from './App.vue'

/** Handles all uncaught errors: a lost or refused request is shown to the user, a bug is logged. */
function end(error: unknown) {
  if (error instanceof Failed) void tellOfFailure(error)
  else if (!(error instanceof Handled)) console.error(error)
}
addEventListener('unhandledrejection', event => {
  if (event.reason instanceof Handled) event.preventDefault()
  if (event.reason instanceof Failed) end(event.reason)
})

// the build writes the utility classes of the first screen into index.html, and brings all with the table of pages
if (import.meta.env.DEV) void import('virtual:uno.css')

const app = createApp(App)
app.config.errorHandler = end

/** Nearly every start leads through the entry page to the home tab, so both come with the first script. */
const atHand = new Map([
  ['pages/register/init', EntryPage],
  [paths.home, HomePage],
])
const withScreen = (row: PageRow): PageRow => {
  const screen = atHand.get(row.path)
  return screen ? { ...row, screen: async () => ({ default: screen }) } : row
}

export function start() {
  workInBackground()
  startNavigation(
    [...shellPages, homeRow].map(withScreen),
    async () => (await import('./pages')).pages,
    addressForInvited,
  )
  app.mount('#app')
}
