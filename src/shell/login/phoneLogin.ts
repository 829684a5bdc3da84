import { call, mustHave } from '../api/call'
import { usePage } from '../page/page'
import { beginSignUp } from '../profile/signUp'
import { codeChecks, phoneChecks } from '../text/checks'
import { useForm } from '../text/form'
import { lacksProfile, SignInAnswer } from './afterSignIn'
import { useSmsCode } from './smsCode'

/** The form that signs in with a phone number and a code. */
export function usePhoneLogin(ActionType = 0) {
  const page = usePage()
  const form = useForm({ phone: phoneChecks, code: codeChecks })
  const code = useSmsCode(1)

  /** Resolves with the login. There is none for a new user, who is led to the pages of his profile. */
  async function logIn() {
    const sent = { ...form.values, channel: 'APP', ActionType }
    const answer = await call('Login/PhoneLogin', sent).then(SignInAnswer).catch(code.orAgain)
    if (!answer || !lacksProfile(answer)) return mustHave(answer?.Data, '登录失败')
    await beginSignUp(page, { userPhone: form.values.phone, LoginType: 'Phone', Token: answer.Token })
  }
  return { form, code, logIn }
}
