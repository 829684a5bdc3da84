import type { Page } from '../page/page'
import type { LoginAnswer } from '../session/login'
import { openWebPage } from '../parts/webPage'

/** After a login these pages have nothing more to show, so it goes on to the home tab. */
const passedThrough = [
  'pages/login/login',
  'navPage/minPage/set',
  'pages/register/guidance',
  'pages/register/loading',
  'navPage/userInfo/agreement',
  'communityPage/loginInit/personalMsg',
  'communityPage/loginInit/information',
  'communityPage/loginInit/label',
]

/** Sends the user on from the login page; `beforePage` is the page under it, '' when there is none. */
export function leaveLogin(page: Page, answer: LoginAnswer, beforePage: string) {
  // whoever has gone on meanwhile, to the terms or back, is where he wants to be
  if (!page.isOnTop()) return page.navigateBack()
  if (answer.ActionType === 1) return openWebPage(page, answer.MoviesUrl ?? '', true)
  if (!beforePage || passedThrough.includes(beforePage)) return page.switchTab('pages/pageTab/home')
  return page.navigateBack()
}

/** Apple's sign-in came with iOS 13; the first version that has it is 13.1. */
export const hasAppleSignIn = (system: string) => parseFloat(system.split(' ')[1] ?? '') > 13

/** What an answer of a provider's sign-in asks for next, by the first field that is filled. */
export function nextStep(answer: Record<string, any>, idField: string): 'bind' | 'profile' | 'signedIn' | 'nothing' {
  if (idField === 'AppleOpenId') {
    if (!answer.IfWriteUserInfo) return 'bind'
    return answer.Phone ? 'profile' : 'signedIn'
  }
  if (answer[idField]) return 'bind'
  if (answer.Phone) return 'profile'
  return answer.Token ? 'signedIn' : 'nothing'
}

/** A phone login tells by this flag, and only when it is set, that the account has no profile yet. */
export const lacksProfile = ({ IfWriteUserInfo }: Record<string, any>) =>
  (IfWriteUserInfo ?? undefined) !== undefined && !Number(IfWriteUserInfo)
