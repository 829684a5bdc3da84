import { actsAsPhone, appVersion, openOutside, platformName } from '@/platform/runtime'
import { Refused } from '@/shell/api/errors'
import { number, record, text } from '@/shell/api/record'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { rentalAt, rentals } from '@/shell/rental/rentals'
import { Rider } from '@/shell/rental/riderSession'
import { tripCall } from '@/shell/rental/tripCall'

/** The nickname of accounts that stand for a group. */
const GROUP = '团购默认昵称'

/** The rental side's refusals when the group's account has no member behind it. */
const NOBODY = /查询不到该用户|虚拟id未绑定/

/**
 * The member behind the account of a group, or the rider himself. Undefined when the group has no such member, which only
 * the older page tells: the newer one opens the login.
 */
export async function findMember(rider: Rider, isOlder: boolean): Promise<Rider | undefined> {
  if (rider.nickname !== GROUP) return rider
  try {
    return (await tripCall('/MemberGroup/real', { virtualId: rider.id }).then(Rider)) ?? rider
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    const hasNobody = NOBODY.test(error.message)
    if (isOlder || !hasNobody) notice(error.message)
    return hasNobody ? undefined : rider
  }
}

/** `isDownload` is 0 when there is none. */
const Version = record({ isDownload: number, content: text, url: text })
/** Offers a newer version of the app when the rental side has one. The older page doesn't show what is new. */
export async function checkVersion({ path, confirmDialog }: Page) {
  // the web pages have no version to install
  if (!actsAsPhone) return
  const isApple = platformName() === 'ios'
  const { versionCode: versions } = await appVersion()
  const newest = await tripCall(
    isApple ? '/apkManage/checkoutIOSVersions' : '/apkManage/checkoutMEMBERVersions',
    isApple ? { appType: 1, versions } : { versions },
    { method: 'GET' },
  ).then(Version, () => undefined)
  if (!newest?.isDownload) return
  const isOlder = rentalAt(path) === rentals.older
  const [title, advice] = isApple
    ? [isOlder ? '' : '温馨提示', '检测到有新版本更新，可前往App Store更新最新版']
    : ['检测到新版本', '立即更新到最新版本']
  const news = isOlder ? '' : `更新内容：${newest.content}`
  const wants = await confirmDialog({ title, content: news + advice, showCancel: false })
  if (!wants || isApple) return
  // over plain HTTP the file could be replaced on the way
  if (/^https:\/\//.test(newest.url)) openOutside(newest.url)
  else notice('安装失败')
}
