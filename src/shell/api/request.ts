import { http, withQuery } from '@/platform/http'
import { isOffline } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { maintenance, startMaintenance } from '../launch/maintenance'
import { alertDialog, currentDialog, during, notice } from '../page/dialogs'
import { isLanding, navigateTo, topPage } from '../page/navigation'
import { asker, endLogin, isSignedIn } from '../session/session'
import { $url } from '../settings'
import { type Failed, Handled, isBusy, Lost, Unseen } from './errors'
import { callHeaders } from './headers'
import { lookUpAddress } from './ipAddress'
import { recordIn } from './record'

/** The envelope of every response: `ErrorCode` 200 is success, otherwise `Msg` has the reason. */
export interface ApiResult<T = unknown> {
  ErrorCode: number
  Data: T
  Msg: string
}

export interface RequestOptions {
  /** "Controller/Action", also with a query. */
  url: string
  method?: 'GET' | 'POST'
  /** Sent as JSON, forms as they are. */
  data?: object
  /** Whether a slow call may cover the screen with the loading notice. */
  showLoading?: boolean
}

const ERROR_PAGE = 'pages/register/error'

/**
 * Sends a request to the app API and resolves with the envelope; use `call` for its data. Throws a `Lost` when there is no
 * valid response, and ends the login on 401 and 403. Responses to a user who has signed out meanwhile are dropped.
 */
export async function $request<T = unknown>(options: RequestOptions): Promise<ApiResult<T>> {
  const { url, method = 'GET', data = {}, showLoading: wantsLoading = true } = options
  if (!storage.get('ClientUserIp')) lookUpAddress()
  const by = asker()
  const Token = storage.get('Token')
  // servers may refuse an expired token on public endpoints too
  const sent = isSignedIn() ? Token : ''
  // forms set their own content type, and upload services take no device headers
  const isForm = data instanceof FormData || data instanceof URLSearchParams
  const headers = isForm ? { Token: sent } : callHeaders(sent)

  const address = `${$url}/api/${url}`
  const call =
    method === 'GET'
      ? { url: withQuery(address, data as Record<string, unknown>), headers }
      : { url: address, method, headers, body: data }
  const answer = await (wantsLoading ? during('加载中...', () => http(call), 800) : http(call)).catch(() => {
    void leaveInMaintenance()
    throw new Lost('网络错误，请重试', by.page)
  })

  if (Token && Token !== storage.get('Token')) throw new Unseen(`answer to an earlier login: ${url}`)
  const body = recordIn(answer.text)
  if (answer.status !== 200 || !body) throw new Lost('服务器繁忙，请稍后再试', by.page, !isBusy(answer.status))
  if ((body.ErrorCode !== 401 && body.ErrorCode !== 403) || (topPage.value && isLanding(topPage.value)))
    return body as ApiResult<T>
  // the user may have signed in meanwhile
  if (sent !== (isSignedIn() ? storage.get('Token') : '')) throw new Handled(`refused to an earlier login: ${url}`)
  endLogin(body.ErrorCode === 401 ? '您暂未登录,即将为您跳转登陆页面' : '您的登录状态已失效,即将为您跳转登陆页面', by)
  throw new Handled(`signed out: ${url}`)
}

async function leaveInMaintenance() {
  if (maintenance.isOn && !(await isOffline())) await startMaintenance()
}

/** Several requests often fail together; shows one dialog for all. */
function tell(text: string) {
  if (currentDialog()?.content !== text) void alertDialog(text)
}

let telling = false
/** Tells the user of an uncaught failure, unless the user has left the page. */
export async function tellOfFailure(error: Failed) {
  const isThere = () => error.page === topPage.value?.key
  if (telling || !isThere()) return
  if (!(error instanceof Lost)) return notice(error.message)
  telling = true
  const needsNetwork = !error.isAnswered && (await isOffline())
  telling = false
  if (!isThere() || maintenance.isOn) return
  if (!needsNetwork) tell(error.message)
  else if (topPage.value?.row.path !== ERROR_PAGE) await navigateTo(ERROR_PAGE)
}
