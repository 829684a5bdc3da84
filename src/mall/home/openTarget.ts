import { storage } from '@/platform/storage'
import { isLost } from '@/shell/api/errors'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { $request } from '@/shell/api/request'
import { authorizeByWechat, TRIP_CLOSED, tripLogins } from '@/shell/session/rider'
import { MOVIE_ENTRY_URL, POWER_BANK_ADMIN_ID, POWER_BANK_ID } from '@/shell/settings'
import { useTrips } from '@/shell/store/riderSession'
import { openWebPage } from '@/shell/parts/webPage'
import type { AdvertRecord } from './entries'

const OWN = [
  '/navPage/localityPage/index',
  '/navPage/playPage/libertinism',
  '/navPage/livePage/goodsList',
  '/navPage/localityPage/getCoupons',
  '/navPage/present/task',
]

/** What a record opens; '' when the server has named nothing, or has no such record. */
const targetOf = (record?: AdvertRecord) => (record?.Url ?? '').trim()

/** Whether the user is to agree first that data goes to a partner. Asked until he has, then never again. */
export function needsConsent(entry: AdvertRecord) {
  const target = targetOf(entry)
  return !!target && !storage.get('isThird') && !OWN.some(path => target.includes(path))
}
export const giveConsent = () => storage.set('isThird', true)

const TRIP_HOME = '/trip/pages/index/index'
const TO_COME = '敬请期待'
const push = ({ navigateTo }: Page, path: string) =>
  navigateTo(path).catch(error => {
    if (isLost(error)) throw error
    notice(TO_COME)
  })

/** WeChat comes with whoever wants it: the home tab starts without. */
const toMiniProgram = async (page: Page, id: string) => (await import('../scan/miniProgram')).goXcx(page, id)

/** Targets that need more than a page of that path. */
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
  if (record?.IsMessageBox && !(await page.confirmDialog({ title: '提示', content: record.Message ?? '' }))) return
  await (services[url]?.(page) ?? push(page, url))
}

async function tripLogo(page: Page) {
  if (useTrips().token || (await tripLogins())) await push(page, TRIP_HOME)
  else notice(TRIP_CLOSED)
}

/**
 * The rental side's web site knows its users by their WeChat accounts. Whoever has signed in on the rental side by
 * himself stays that rider there too.
 */
async function tripLoginH5(page: Page) {
  if (!useTrips().isGuest) {
    const answer = await authorizeByWechat(page)
    if (!answer) return
    storage.set('trip_data', { ...answer.data, openId: answer.WechatOpenId })
  }
  await push(page, '/navPage/H5_trip/webView')
}

/** The ride-hailing partner has an address for each user, who is named by his rental token. */
async function takingLogo(page: Page) {
  const { ErrorCode, Data, Msg } = await $request<{ PersonalCarUrl: string } | null>({
    url: 'RIDirivu/GetPersonalCarUrl',
    method: 'POST',
    data: { token: storage.get('token') },
  })
  if (ErrorCode !== 200 || !Data?.PersonalCarUrl) return notice(Msg || TO_COME)
  storage.set('taking_url', Data.PersonalCarUrl)
  await push(page, '/navPage/taking/index')
}

async function getSite(page: Page) {
  const { Data, Msg } = await $request<{ MoviesUrl: string } | null>({ url: 'Movies/GetMoviesUrl', method: 'POST' })
  if (Data?.MoviesUrl) await openWebPage(page, Data.MoviesUrl, true)
  else notice(Msg || TO_COME)
}

const NOT_YET = '活动暂未开始'

/** The flash sale, at the address of its activity block. */
export async function toTime(page: Page, limit?: AdvertRecord) {
  const { Data } = await $request<{ IsOpen: boolean; PromotionActivityId: string } | null>({
    url: 'Promotion/GetPromotionActivity',
    showLoading: false,
  })
  if (!Data?.IsOpen) return notice(NOT_YET)
  await push(page, `${targetOf(limit)}?tionActivityId=${encodeURIComponent(Data.PromotionActivityId)}`)
}

/** The special prices. Here the flag is true while they are switched off. */
export async function toSpecail(page: Page, special?: AdvertRecord) {
  const { Data } = await $request<{ IsEnable: boolean; SpecialAreaId: string } | null>({
    url: 'SpecialArea/GetSpecialAreaActivity',
  })
  if (!Data || Data.IsEnable) return notice(NOT_YET)
  await push(page, `${targetOf(special)}?specialAreaId=${encodeURIComponent(Data.SpecialAreaId)}`)
}
