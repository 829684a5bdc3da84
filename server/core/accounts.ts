import { createHash, randomBytes } from 'node:crypto'

/** A user of the app. Features keep what is theirs in `perUser` records of their own. */
export interface Account {
  UserId: number
  UserPhone: string
  UserName: string
  UserPicture: string
  UserSex: number
  UserBirthday: string
  /** Id and signature in the chat service. */
  UserSig: string
  IMSig: string
  /** False until the first login has gone through the profile pages. */
  hasProfile: boolean
  wechat?: string
  alipay?: string
  apple?: string
}

export const accounts: Account[] = []
const tokens = new Map<string, Account>()

export const secret = () => randomBytes(16).toString('hex')

export function addAccount(phone: string, given: Partial<Account> = {}): Account {
  const UserId = 100001 + accounts.length
  const account: Account = {
    UserId,
    UserPhone: phone,
    UserName: `用户${phone.slice(-4)}`,
    UserPicture: '/img/smiling-face-with-smiling-eyes.svg',
    UserSex: 0,
    UserBirthday: '',
    UserSig: `u${UserId}`,
    IMSig: secret(),
    hasProfile: false,
    ...given,
  }
  accounts.push(account)
  return account
}

export const accountByPhone = (phone: string) => accounts.find(account => account.UserPhone === phone)
const formerPhones = new Map<string, Account>()
export function changePhone(account: Account, phone: string) {
  formerPhones.set(account.UserPhone, account)
  account.UserPhone = phone
}
/** Finds the sharer of a link by the phone number that he had then. The current owner of a number comes first. */
export const sharerByPhone = (phone: string) => accountByPhone(phone) ?? formerPhones.get(phone)
export const accountByToken = (token: string) => tokens.get(token)

export function newToken(account: Account) {
  const token = nextOf.get(account)?.() ?? secret()
  tokens.set(token, account)
  return token
}
export const endToken = (token: string) => tokens.delete(token)

const SESSIONS = 20
const nextOf = new Map<Account, () => string>()
/**
 * Derives the tokens of a seed account from its number, so that its users stay signed in when the services restart, as
 * they do in development after every change.
 */
export function keepSignedIn(account: Account) {
  const digest = (text: string) =>
    createHash('sha256').update(`${account.UserPhone} ${text}`).digest('hex').slice(0, 32)
  const own = Array.from({ length: SESSIONS }, (_, session) => digest(`session ${session}`))
  for (const token of own) tokens.set(token, account)
  let last = 0
  nextOf.set(account, () => own[++last % SESSIONS])
  account.IMSig = digest('chat')
}

/** A feature's record for each user, created on first use. */
export function perUser<T>(first: (account: Account) => T) {
  const records = new Map<number, T>()
  return (account: Account): T => {
    if (!records.has(account.UserId)) records.set(account.UserId, first(account))
    return records.get(account.UserId)!
  }
}

type Facts = (account: Account) => object
const facts: Facts[] = []
/** Adds fields to what `User/GetUserInformation` answers. */
export const addUserFacts = (more: Facts) => void facts.push(more)
export const userFacts = (account: Account) => Object.assign({}, ...facts.map(more => more(account)))
