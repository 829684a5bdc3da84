import { type Page, usePage } from '../page/page'
import { paths } from '../page/paths'
import { personal } from '../store/personal'

/** What a new user enters before his profile is saved. */
interface SignUp {
  /** Missing for new users who sign in with WeChat, Alipay or Apple. */
  Token?: string
  userPhone?: string
  LoginType?: string
  UserName?: string
  UserPicture?: string
  UserSex?: number
  userBirthday?: string
  tagId?: string
  UserOccupation?: string
  profession?: string
  income?: string
  label?: string[]
}
const signUp = personal<SignUp>(() => ({}))

/** Leads a new user to the pages of his profile, with what is known of him. */
export function beginSignUp({ navigateTo }: Page, known: SignUp) {
  signUp.value = known
  return navigateTo('communityPage/loginInit/information')
}
export const addToSignUp = (fields: SignUp) => void (signUp.value = { ...signUp.value, ...fields })

/**
 * The data of a new user, collected page by page. It is kept in memory only; without it, as after a reload, the user has
 * to sign in again.
 */
export function useSignUp() {
  const { onShow, redirectTo } = usePage()
  onShow(() => signUp.value.LoginType || redirectTo(paths.login))
  return signUp.value
}
