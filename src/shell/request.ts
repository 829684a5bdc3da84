import { http, withQuery } from '@/platform/http'
import { networkType } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { alertDialog, currentDialog, hideLoading, showLoading } from './dialogs'
import { Handled } from './errors'
import { navigateTo, reLaunch, topPage } from './navigation'
import { endLogin } from './session/session'
import { $url, IP_ECHO_URL } from './settings'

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
  data?: object
  /** Whether a slow call may cover the screen with the loading notice. */
  showLoading?: boolean
  /** Nothing is shown when no answer comes: the caller catches that and asks again. */
  quiet?: boolean
}

/** These fail without a word: their pages go on with what they have. */
const QUIET = [
  'HomePageAdvert/GetAdvertList',
  'HomePageAdvert/GetProductTypeList',
  'HomePageAdvert/GetAdvertProductList',
  'AppVersion/GetAppVersion',
  'CommonActivity/GetActivityEntranceImg',
]

const deviceKeys = ['ClientUserIp', 'VersionNumber', 'MobilePhoneModel', 'MobileSystemModel', 'GeTuiCid'] as const

let isAsking = false
/** Asks an echo service for the phone's public address. Nobody waits for it. */
export async function lookUpAddress() {
  if (isAsking) return
  isAsking = true
  const answer = await http({ url: `${IP_ECHO_URL}/cityjson?ie=utf-8`, method: 'POST' }).catch(() => undefined)
  isAsking = false
  const address = answer && /\d{1,3}(\.\d{1,3}){3}/.exec(answer.text)?.[0]
  if (address) storage.set('ClientUserIp', address)
}

/**
 * Calls the app API. Resolves with the answer, whose `ErrorCode` the page tests. Where the user was already
 * told (signed out, no network, server fault) the call ends with an error that pages don't catch.
 */
export async function $request<T = any>(options: RequestOptions): Promise<ApiResult<T>> {
  const { url, method = 'GET', data = {}, showLoading: wantsLoading = true } = options
  const asked = { page: topPage.value?.key, at: Date.now() }
  const quiet = options.quiet ?? QUIET.some(path => url.includes(path))
  if (!storage.get('ClientUserIp')) void lookUpAddress()
  const Token = storage.get('Token')
  const headers: Record<string, string> = { 'content-type': 'application/json;charset=UTF-8', Token }
  for (const key of deviceKeys) headers[key] = storage.get(key)

  const slow = setTimeout(() => wantsLoading && showLoading('加载中...'), 800)
  const address = `${$url}/api/${url}`
  const isGet = method.toUpperCase() === 'GET'
  let answer: { status: number; text: string }
  try {
    answer = await http(
      isGet
        ? { url: withQuery(address, data as Record<string, unknown>), headers }
        : { url: address, method: method.toUpperCase(), headers, body: data },
    )
  } catch (failure) {
    if (quiet) throw failure
    void tellOfLostCall()
    throw new Handled('网络错误，请重试')
  } finally {
    clearTimeout(slow)
    if (wantsLoading) hideLoading()
  }

  const body = parse(answer.text)
  if (answer.status !== 200 || !body) {
    if (!quiet) tell('服务器繁忙，请稍后再试')
    throw new Handled(`HTTP ${answer.status}`)
  }
  if (body.ErrorCode !== 401 && body.ErrorCode !== 403) return body as ApiResult<T>
  // a late answer to an earlier token says nothing about the login since
  if (Token === storage.get('Token'))
    endLogin(
      body.ErrorCode === 401 ? '您暂未登录,即将为您跳转登陆页面' : '您的登录状态已失效,即将为您跳转登陆页面',
      asked,
    )
  throw new Handled(`signed out: ${url}`)
}

function parse(text: string): ApiResult | undefined {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Several calls often fail together, and the user is told once. */
function tell(text: string) {
  if (currentDialog()?.content !== text) void alertDialog(text)
}

const isOnTop = (path: string) => topPage.value?.row.path === path

let telling = false
async function tellOfLostCall() {
  if (telling) return
  telling = true
  try {
    if ((await networkType()) === 'none') {
      if (!isOnTop('pages/register/error')) await navigateTo('pages/register/error')
    } else if (storage.get<boolean>('APPIsBegin') === true) {
      if (!isOnTop('pages/register/maintain')) await reLaunch('pages/register/maintain')
    } else tell('网络错误，请重试')
  } finally {
    telling = false
  }
}
