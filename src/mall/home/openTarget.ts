import { storage } from '@/platform/storage'
import { call, quietCall } from '@/shell/api/call'
import { Failed, orNothing } from '@/shell/api/errors'
import { flag, id, record, text } from '@/shell/api/record'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { openWebPage } from '@/shell/parts/webPage'
import { authorizeByWechat, TRIP_CLOSED, tripLogins } from '@/shell/rental/riderLogin'
import { useTrips } from '@/shell/rental/riderSession'
import { MOVIE_ENTRY_URL, POWER_BANK_ADMIN_ID, POWER_BANK_ID } from '@/shell/settings'
import type { AdvertRecord } from './entries'

const OWN = [
  '/navPage/localityPage/index',
  '/navPage/playPage/libertinism',
  '/navPage/livePage/goodsList',
  '/navPage/localityPage/getCoupons',
  '/navPage/present/task',
]

/** What a record opens; '' when there is no record or no address in it. */
const targetOf = (record?: AdvertRecord) => (record?.Url ?? '').trim()

/** Whether the user still has to agree that data goes to partners. */
export function needsConsent(entry: AdvertRecord) {
  const target = targetOf(entry)
  return !!target && !storage.get('isThird') && !OWN.some(path => target.includes(path))
}
export const giveConsent = () => storage.set('isThird', true)

const TRIP_HOME = '/trip/pages/index/index'
const TO_COME = '敬请期待'
const push = ({ navigateTo }: Page, path: string) =>
  navigateTo(path).catch(error => {
    if (error instanceof Failed) throw error
    notice(TO_COME)
  })

/** Loads WeChat on demand, to keep the start of the app small. */
const toMiniProgram = async (page: Page, id: string) => (await import('../scan/miniProgram')).goXcx(page, id)

/** Targets that need more than opening a page. */
const services: Record<string, (page: Page) => Promise<unknown>> = {
  powerBank: page => toMiniProgram(page, POWER_BANK_ID),
  powerBankAdmin: page => toMiniProgram(page, POWER_BANK_ADMIN_ID),
  taking: takingLogo,
  [TRIP_HOME]: tripLogo,
  '/navPage/H5_trip/webView': tripLoginH5,
}

/** Opens what an entry, a banner or a block stands for. */
export async function toUrl(page: Page, record?: AdvertRecord) {
  const url = targetOf(record)
  if (url.includes('http')) return url === MOVIE_ENTRY_URL ? getSite(page) : openWebPage(page, url)
  if (record?.IsMessageBox && !(await page.confirmDialog({ title: '提示', content: record.Message }))) return
  await (services[url]?.(page) ?? push(page, url))
}

async function tripLogo(page: Page) {
  if (useTrips().token || (await tripLogins())) await push(page, TRIP_HOME)
  else notice(TRIP_CLOSED)
}

/**
 * Opens the rental side's web site, which identifies its users by their WeChat accounts. A user who has signed in on
 * the rental pages stays that rider there too.
 */
async function tripLoginH5(page: Page) {
  if (!useTrips().isGuest) {
    const answer = await authorizeByWechat(page)
    if (!answer) return
    storage.set('trip_data', { ...answer.data, openId: answer.WechatOpenId })
  }
  await push(page, '/navPage/H5_trip/webView')
}

const CarSite = record({ PersonalCarUrl: text })
/** The ride-hailing partner has an address for each user, whom the rental token identifies. */
async function takingLogo(page: Page) {
  const site = await call('RIDirivu/GetPersonalCarUrl', { token: storage.get('token') }).then(CarSite)
  if (!site?.PersonalCarUrl) return notice(TO_COME)
  storage.set('taking_url', site.PersonalCarUrl)
  await push(page, '/navPage/taking/index')
}

const MovieSite = record({ MoviesUrl: text })
async function getSite(page: Page) {
  const site = await call('Movies/GetMoviesUrl', {}).then(MovieSite)
  if (site?.MoviesUrl) await openWebPage(page, site.MoviesUrl)
  else notice(TO_COME)
}

const NOT_YET = '活动暂未开始'

const FlashSale = record({ IsOpen: flag, PromotionActivityId: id })
/** Opens the flash sale at the address of its activity block. A refusal means that there is none. */
export async function toTime(page: Page, limit?: AdvertRecord) {
  const question = quietCall('Promotion/GetPromotionActivity')
  const sale = await question.then(FlashSale).catch(orNothing)
  if (!sale?.IsOpen) return notice(NOT_YET)
  await push(page, `${targetOf(limit)}?tionActivityId=${encodeURIComponent(sale.PromotionActivityId)}`)
}

/** `IsEnable` is true while the special prices are switched off. */
const SpecialArea = record({ IsEnable: flag, SpecialAreaId: id })
/** Opens the special prices. A refusal means that there are none. */
export async function toSpecail(page: Page, special?: AdvertRecord) {
  const area = await call('SpecialArea/GetSpecialAreaActivity').then(SpecialArea).catch(orNothing)
  if (!area || area.IsEnable) return notice(NOT_YET)
  await push(page, `${targetOf(special)}?specialAreaId=${encodeURIComponent(area.SpecialAreaId)}`)
}
