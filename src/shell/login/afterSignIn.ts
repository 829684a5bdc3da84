import { number, optional, type Read, record, text } from '../api/record'
import type { Page } from '../page/page'
import { paths } from '../page/paths'
import { openWebPage } from '../parts/webPage'
import { LoginAnswer, loginFields } from '../session/login'

/** After a login these pages have nothing more to show, so it goes on to the home tab. */
const passedThrough = [
  paths.login,
  'navPage/minPage/set',
  'pages/register/guidance',
  'pages/register/loading',
  paths.agreement,
  'communityPage/loginInit/personalMsg',
  'communityPage/loginInit/information',
  'communityPage/loginInit/label',
]

/** Sends the user on from the login page; `beforePage` is the page under it, '' when there is none. */
export function leaveLogin(page: Page, answer: LoginAnswer, beforePage: string) {
  // the user may have opened the terms or gone back meanwhile
  if (!page.isOnTop()) return page.navigateBack()
  if (answer.ActionType === 1) return openWebPage(page, answer.MoviesUrl ?? '')
  if (!beforePage || passedThrough.includes(beforePage)) return page.switchTab(paths.home)
  return page.navigateBack()
}

/** Apple's sign-in came with iOS 13; the first version that has it is 13.1. */
export const hasAppleSignIn = (system: string) => parseFloat(system.split(' ')[1] ?? '') > 13

/**
 * What a sign-in answers. A phone number brings the login in `Data`, another company's account in the record itself, or
 * the id that is to be bound to a phone.
 */
export const SignInAnswer = record({
  ...loginFields,
  Data: LoginAnswer,
  IfWriteUserInfo: optional(number),
  Phone: text,
  Unionid: text,
  AlipayUserId: text,
  AppleOpenId: text,
  // what the other company tells of him
  UserName: text,
  UserPicture: text,
  UserSex: optional(number),
})
export type SignInAnswer = Read<typeof SignInAnswer>
export type IdField = 'Unionid' | 'AlipayUserId' | 'AppleOpenId'

/** What an answer of a provider's sign-in asks for next, by the first field that is filled. */
export function nextStep(answer: SignInAnswer, idField: IdField): 'bind' | 'profile' | 'signedIn' | 'nothing' {
  if (idField === 'AppleOpenId') {
    if (!answer.IfWriteUserInfo) return 'bind'
    return answer.Phone ? 'profile' : 'signedIn'
  }
  if (answer[idField]) return 'bind'
  if (answer.Phone) return 'profile'
  return answer.Token ? 'signedIn' : 'nothing'
}

/** A phone login tells by this flag, and only when it is set, that the account has no profile yet. */
export const lacksProfile = ({ IfWriteUserInfo }: SignInAnswer) => IfWriteUserInfo === 0
