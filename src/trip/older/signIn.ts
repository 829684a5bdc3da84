import { shallowRef } from 'vue'
import { appVersion, platformName } from '@/platform/runtime'
import { type WechatProfile, wechatStandIn } from '@/platform/signIn'
import { hasStandIns } from '@/platform/standIn'
import { Handled } from '@/shell/api/errors'
import { type Read, record, text, whole } from '@/shell/api/record'
import { useCode } from '@/shell/login/smsCode'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { authorizeByWechat, authorizeTrip, signInAs } from '@/shell/rental/riderLogin'
import { Rider } from '@/shell/rental/riderSession'
import { tripCommand } from '@/shell/rental/tripCall'
import { askToLogin, isSignedIn } from '@/shell/session/session'
import { isRiderPhone } from '@/shell/text/checks'
import { useForm } from '@/shell/text/form'
import { backTo } from '../backTo'

/** Signing in as another rider requires a login to the app. Without one this opens the app's login page. */
export function mayBecomeRider() {
  if (!isSignedIn()) askToLogin()
  return isSignedIn()
}

/** The form with a phone number and its verification code. */
export function usePhoneProof() {
  const form = useForm({ phone: [text => (isRiderPhone(text) ? '' : '手机号输入有误')], code: [] })
  async function ask(phone: string) {
    if (!mayBecomeRider()) throw new Handled('not signed in')
    await tripCommand('/MemberSms/getSmsCode', { phone })
  }
  const code = useCode(ask, { seconds: 60, asking: '获取中', counting: left => `${left - 1}(s)` })
  return { form, code }
}

/** Platform and build number of the app. `unknown` is used when the phone doesn't report the number. */
export async function versionText(unknown?: number) {
  const code = (await appVersion()).versionCode || unknown
  return code && `${platformName()} ${code}`
}

/** The response to a sign-in. Group leaders get a second rider, with a token of its own. */
export const SignInAnswer = record({ token: text, userInfo: whole, token1: text, userInfo1: whole })
export type SignInAnswer = Read<typeof SignInAnswer>

/** Completes a sign-in, unless the user has left the page. */
export function useSignIn(page: Page) {
  /** The response to a group leader, who has yet to choose a role. */
  const roles = shallowRef<SignInAnswer>()

  async function goOn(path?: string) {
    notice('登录成功', 'success')
    if (!path) return
    await page.pause(1000)
    await backTo(page, path)
  }

  /** Signs the rider in and opens `path`. `afresh` removes his shop. */
  async function enter(answer: SignInAnswer | undefined, path?: string, afresh?: boolean) {
    if (!page.isOnTop()) return
    if (!answer?.token || !Rider(answer.userInfo)?.id) return notice('出错啦')
    if (answer.token1 && Rider(answer.userInfo1)?.id) return void (roles.value = answer)
    signInAs(answer, { afresh })
    await goOn(path)
  }

  async function choose(asLeader: boolean, path?: string) {
    const { token, userInfo, token1, userInfo1 } = roles.value!
    roles.value = undefined
    const chosen = asLeader ? { token: token1, userInfo: userInfo1 } : { token, userInfo }
    signInAs(chosen, { isLeader: true, afresh: true })
    await goOn(path)
  }
  return { roles, enter, choose }
}

/**
 * The user's WeChat account. It comes from the app API, which has verified it, and never from a page or an address.
 * Without `isAsked` it runs silently in the background.
 */
export async function findWechat(page: Page, isAsked = true): Promise<WechatProfile | undefined> {
  if (hasStandIns) return wechatStandIn().catch(() => undefined)
  const answer = isAsked ? await authorizeByWechat(page) : await authorizeTrip(true)
  if (!answer?.WechatOpenId) return
  const rider = Rider(SignInAnswer(answer.data)?.userInfo)
  return { openId: answer.WechatOpenId, nickName: rider?.nickname ?? '', avatarUrl: rider?.avatar ?? '' }
}
