import '@/platform/olderPhones'
import './app.css'
import 'virtual:uno.css'
// nearly every start leads through the entry page to the home tab, so both come with the first script
import '@/mall/home/HomePage.vue'
import '@/shell/launch/EntryPage.vue'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { pages as accountPages } from '@/account/pages'
import { pages as localPages } from '@/local/pages'
import { pages as mallPages } from '@/mall/pages'
import { pages as merchantPages } from '@/merchant/pages'
import { isHandled } from '@/shell/errors'
import { startNavigation } from '@/shell/navigation'
import { pages as shellPages } from '@/shell/pages'
import { launch } from '@/shell/start'
import { pages as socialPages } from '@/social/pages'
import { pages as tripPages } from '@/trip/pages'
import App from './App.vue'

// calls that ended after the user was told end here, not in the log
addEventListener('unhandledrejection', event => isHandled(event.reason) && event.preventDefault())

const app = createApp(App).use(createPinia())
app.config.errorHandler = error => {
  if (!isHandled(error)) console.error(error)
}

launch()
startNavigation([
  ...shellPages,
  ...mallPages,
  ...accountPages,
  ...localPages,
  ...tripPages,
  ...socialPages,
  ...merchantPages,
])
app.mount('#app')
