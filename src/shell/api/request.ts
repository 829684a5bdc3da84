import { http, withQuery } from '@/platform/http'
import { networkType } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { alertDialog, currentDialog, during, notice } from '../page/dialogs'
import { Handled, isBusy, Lost, Refused } from './errors'
import { maintenance, startMaintenance } from '../launch/maintenance'
import { isLanding, navigateTo, topPage } from '../page/navigation'
import { endLogin, isSignedIn } from '../session/session'
import { $url, IP_ECHO_URL } from '../settings'

/** The answer of every call: `ErrorCode` 200 is success, any other one has its reason in `Msg`. */
export interface ApiResult<T = any> {
  ErrorCode: number
  Data: T
  Msg: string
}

export interface RequestOptions {
  /** "Controller/Action", also with a query. */
  url: string
  method?: string
  /** Sent as JSON, or as it is when it is a form. */
  data?: object
  /** Whether a slow call may cover the screen with the loading notice. */
  showLoading?: boolean
}

const ERROR_PAGE = 'pages/register/error'
const deviceKeys = ['ClientUserIp', 'VersionNumber', 'MobilePhoneModel', 'MobileSystemModel', 'GeTuiCid'] as const

const MINUTE = 60000
/** Asks an echo service for the phone's public address, until there is an answer. Nobody waits for it. */
export async function lookUpAddress() {
  const answer = await http({ url: `${IP_ECHO_URL}/cityjson?ie=utf-8`, method: 'POST' }).catch(() => undefined)
  if (!answer) setTimeout(lookUpAddress, MINUTE)
  const address = answer && /\d{1,3}(\.\d{1,3}){3}/.exec(answer.text)?.[0]
  if (address) storage.set('ClientUserIp', address)
}

/**
 * Calls the app API. Resolves with the answer, whose `ErrorCode` the page tests. Without an answer the call ends with
 * a `Lost`, which pages catch only where they have something better to do than to tell. An answer to somebody who has
 * signed out since is for nobody.
 */
export async function $request<T = any>(options: RequestOptions): Promise<ApiResult<T>> {
  const { url, method = 'GET', data = {}, showLoading: wantsLoading = true } = options
  const asked = { page: topPage.value?.key, at: Date.now() }
  const Token = storage.get('Token')
  // a login that has ended would be refused on open calls too
  const sent = isSignedIn() ? Token : ''
  const headers: Record<string, string> = { Token: sent }
  // a form names its own type, and its services know of no phone
  if (!(data instanceof FormData || data instanceof URLSearchParams)) {
    headers['content-type'] = 'application/json;charset=UTF-8'
    for (const key of deviceKeys) headers[key] = storage.get(key)
  }

  const address = `${$url}/api/${url}`
  const call =
    method.toUpperCase() === 'GET'
      ? { url: withQuery(address, data as Record<string, unknown>), headers }
      : { url: address, method: method.toUpperCase(), headers, body: data }
  const answer = await (wantsLoading ? during('加载中...', () => http(call), 800) : http(call)).catch(() => {
    void leaveInMaintenance()
    throw new Lost('网络错误，请重试', asked.page)
  })

  if (Token && Token !== storage.get('Token')) throw new Handled(`answer to an earlier login: ${url}`)
  const body = parse(answer.text)
  if (answer.status !== 200 || !body) throw new Lost('服务器繁忙，请稍后再试', asked.page, !isBusy(answer.status))
  if ((body.ErrorCode !== 401 && body.ErrorCode !== 403) || (topPage.value && isLanding(topPage.value)))
    return body as ApiResult<T>
  // whoever was refused may have signed in meanwhile
  if (sent !== (isSignedIn() ? storage.get('Token') : '')) throw new Handled(`refused to an earlier login: ${url}`)
  endLogin(
    body.ErrorCode === 401 ? '您暂未登录,即将为您跳转登陆页面' : '您的登录状态已失效,即将为您跳转登陆页面',
    asked,
  )
  throw new Handled(`signed out: ${url}`)
}

function parse(text: string): ApiResult | undefined {
  try {
    return JSON.parse(text) ?? undefined
  } catch {
    return undefined
  }
}

async function leaveInMaintenance() {
  if (maintenance.isOn && (await networkType()) !== 'none') await startMaintenance()
}

/** Several calls often fail together, and the user is told once. */
function tell(text: string) {
  if (currentDialog()?.content !== text) void alertDialog(text)
}

let telling = false
/** Tells the person what came of his wish if not what he wanted; whoever has gone on since isn't told any more. */
export async function tellOfLoss(error: Lost) {
  const { message, page, isAnswered } = error
  const isThere = () => page === topPage.value?.key
  if (telling || !isThere()) return
  if (error instanceof Refused) return notice(message)
  telling = true
  const isOffline = !isAnswered && (await networkType()) === 'none'
  telling = false
  if (!isThere() || maintenance.isOn) return
  if (!isOffline) tell(message)
  else if (topPage.value?.row.path !== ERROR_PAGE) await navigateTo(ERROR_PAGE)
}
