import { usePage } from '../page/page'
import { personal } from '../store/personal'

/** What a first login collects before the profile is saved. */
interface SignUp {
  /** Missing for newcomers whom another company has let in. */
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

export const beginSignUp = (found: SignUp) => void (signUp.value = found)
export const addToSignUp = (fields: SignUp) => void (signUp.value = { ...signUp.value, ...fields })

/**
 * The record that a first login fills, page by page. It lives in memory only: whoever comes without it, as after a
 * reload, signs in again.
 */
export function useSignUp() {
  const { onShow, redirectTo } = usePage()
  onShow(() => signUp.value.LoginType || redirectTo('pages/login/login'))
  return signUp.value
}
