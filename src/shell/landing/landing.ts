import { reactive } from 'vue'
import { openOutside } from '@/platform/runtime'
import { isShared } from '../page/navigation'
import { usePage, type Page } from '../page/page'
import { $request } from '../api/request'
import { isSignedIn } from '../session/session'
import { $upurl, ownFile } from '../settings'

interface Sharer {
  UserName: string
  UserPicture: string
  IsValidTooken: boolean
}

/** Who has shared a link, by the number that it names him by, and whether the viewer is signed in. */
export const askForSharer = (phoneShare = '') =>
  $request<Sharer | null>({
    url: 'User/GetNameOrPictureByPhone',
    method: 'POST',
    data: { userPhone: phoneShare },
    showLoading: false,
  })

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
      const { Data } = await askForSharer(query.phoneShare)
      landing.userName = Data?.UserName || landing.userName
      landing.userPicture = Data?.UserPicture || landing.userPicture
      landing.isValidTooken = !!Data?.IsValidTooken
    },
    toapply: () => offerApp(page),
    /** Runs what only the app can do; a visitor is asked to get the app instead. */
    inApp: (action: () => unknown) => (landing.fromShare ? landing.toapply() : action()),
  })
  return landing
}

export type Landing = ReturnType<typeof useLanding>
