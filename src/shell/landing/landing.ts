import { reactive } from 'vue'
import { openOutside } from '@/platform/runtime'
import { quietCall } from '../api/call'
import { orNothing } from '../api/errors'
import { flag, record, text } from '../api/record'
import { isShared } from '../page/navigation'
import { type Page, usePage } from '../page/page'
import { isSignedIn } from '../session/session'
import { $upurl, ownFile } from '../settings'

const Sharer = record({ UserName: text, UserPicture: text, IsValidTooken: flag })

/** Who has shared a link, by the number that it names him by, and whether the viewer is signed in. */
export const askForSharer = (phoneShare = '') =>
  quietCall('User/GetNameOrPictureByPhone', { userPhone: phoneShare }).then(Sharer)

/** Offers the app to somebody in a browser who needs it. */
export async function offerApp({ confirmDialog }: Page) {
  if (await confirmDialog({ content: '是否前往下载朔贝乐APP', confirmText: '前往' })) await openOutside($upurl)
}

/**
 * A page that shared links lead to. Opened by one in a browser it shows who shared it, and what needs the app
 * asks to download it. In the app, and without a link, it is a page like any other.
 */
export function useLanding() {
  const page = usePage()
  const { query } = page
  const landing = reactive({
    fromShare: isShared(query),
    userName: '朔贝乐',
    userPicture: ownFile('avatar-boy.svg'),
    /** Whether to ask the endpoints for signed-in users, or their twins of the `Share` controller. */
    isValidTooken: false,
    /** Finds out who shared the page and whether the viewer is signed in. Pages run it on every show, then load. */
    async getName() {
      if (!landing.fromShare) return void (landing.isValidTooken = isSignedIn())
      // a page whose sharer isn't known is shown all the same
      const sharer = await askForSharer(query.phoneShare).catch(orNothing)
      landing.userName = sharer?.UserName || landing.userName
      landing.userPicture = sharer?.UserPicture || landing.userPicture
      landing.isValidTooken = !!sharer?.IsValidTooken
    },
    toapply: () => offerApp(page),
    /** Runs what only the app can do; a visitor is asked to get the app instead. */
    inApp: (action: () => unknown) => (landing.fromShare ? landing.toapply() : action()),
  })
  return landing
}

export type Landing = ReturnType<typeof useLanding>
