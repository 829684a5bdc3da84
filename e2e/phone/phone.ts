import { expect, type Page, test as base } from '@playwright/test'
import { type Platform, pluginsOf, unread } from './plugins'
import { webView } from './webView'

const SERVER = 'https://phone.test'

/** The person doesn't answer, or comes back by hand. */
export const never = new Promise<never>(() => {})

/** What the phone answers unless a journey says otherwise. */
const usual: Record<string, unknown> = {
  'App.getInfo': { name: '朔贝乐', id: 'com.shuobei.app', build: '1040', version: '0.0.40' },
  'AppLauncher.openUrl': { completed: true },
  // iPhones don't start it without the link
  'CapacitorWechat.initialize': ({ universalLink }: any) => universalLink || new Error('universalLink is required'),
  'CapacitorWechat.isInstalled': { installed: true },
  'Geolocation.getCurrentPosition': { coords: { latitude: 22.5431, longitude: 114.0579 } },
  'Network.getStatus': { connected: true, connectionType: 'wifi' },
}
const permissions = { location: 'granted', coarseLocation: 'granted', receive: 'granted', display: 'granted' }

/** These lead to another app, which lies over ours until it answers. */
const leads =
  /^(CapacitorWechat\.(auth|share|sendPaymentRequest|openMiniProgram)|Alipay\.\w+|Share\.share|AppLauncher\.openUrl)$/

/** The phone around the packaged app, as its plugins see it. */
export class Phone {
  /** Calls that the native side can't use, and exceptions in the app. */
  readonly faults: string[] = []
  private readonly calls: { name: string; options: any }[] = []
  private readonly answers = { ...usual }

  constructor(private readonly page: Page) {}

  async start(platform: Platform, address: string) {
    const { page } = this
    const plugins = pluginsOf(platform)
    this.answer('Device.getInfo', { manufacturer: 'A', model: 'B1', operatingSystem: platform, osVersion: '16' })
    page.on('pageerror', error => this.faults.push(error.message))
    await page.exposeFunction('phoneAsks', async (pluginId: string, method: string, options: object) => {
      const name = `${pluginId}.${method}`
      const plugin = plugins.find(other => other.name === pluginId)
      if (plugin) this.faults.push(...unread(plugin, options).map(option => `${name} can't read ${option}`))
      return this.reply(name, options)
    })
    await page.addInitScript(webView(platform, plugins, SERVER))
    await page.route(`${SERVER}/**`, async route =>
      route.fulfill({ response: await route.fetch({ url: route.request().url().replace(SERVER, address) }) }),
    )
    // the build for phones lies in a folder of the other one
    await page.route(/^http:\/\/[^/]+\/(assets\/.*)?$/, route =>
      route.continue({ url: route.request().url().replace(address, `${address}/phone`) }),
    )
  }

  private async reply(name: string, options: object) {
    const known = this.answers[name] ?? (name.endsWith('Permissions') ? permissions : {})
    const isAway = leads.test(name)
    if (isAway) await this.show(false)
    this.calls.push({ name, options })
    const answer = await (typeof known === 'function' ? known(options) : known)
    if (isAway) await this.show(true)
    return answer instanceof Error ? { error: { ...answer, message: answer.message } } : { data: answer }
  }

  /** Sets what a call is answered with, or what answers it; an error is a refusal. */
  answer(name: string, answer: unknown) {
    this.answers[name] = answer
  }

  /** What the app has handed over with each call of a name. */
  called = (name: string) => this.calls.filter(call => call.name === name).map(({ options }) => options)

  /** Something happens that a plugin tells of. False when the app doesn't listen. */
  tell = (event: string, data: object) =>
    this.page.evaluate(([name, told]) => (window as any).phoneTells(name, told), [event, data] as const)

  private async show(isActive: boolean) {
    await this.page.evaluate(isShown => (window as any).phoneShows(isShown), isActive)
    await this.tell('App.appStateChange', { isActive })
  }
  leaveApp = () => this.show(false)
  /** The person comes back by hand from another app, and looks at ours for as long as that waits for a word. */
  async comeBack() {
    await this.show(true)
    await this.page.waitForTimeout(1500)
  }

  backKey = () => this.tell('App.backButton', { canGoBack: false })

  /** Opens a page of the app, as a push message does that the person taps. */
  open = (payload: string) =>
    expect
      .poll(() =>
        this.tell('PushNotifications.pushNotificationActionPerformed', { notification: { data: { payload } } }),
      )
      .toBe(true)
}

export const test = base.extend<{ phone: Phone; platform: Platform }>({
  platform: ['android', { option: true }],
  phone: async ({ page, baseURL, platform }, use) => {
    const phone = new Phone(page)
    await phone.start(platform, baseURL!)
    await use(phone)
    expect(phone.faults).toEqual([])
  },
})
