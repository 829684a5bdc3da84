import type { Account } from './accounts.ts'

/** Fields of a call. Names are read without regard to letter case, as the servers do. */
export class Fields {
  private readonly values: Record<string, unknown>

  constructor(values: object) {
    this.values = Object.fromEntries(Object.entries(values).map(([name, value]) => [name.toLowerCase(), value]))
  }
  has = (name: string) => this.get(name) !== undefined
  get = (name: string): unknown => this.values[name.toLowerCase()]
  text(name: string): string {
    const value = this.get(name)
    return value === undefined || value === null ? '' : String(value).trim()
  }
  /** A text that the app encodes twice, as it does with the numbers of identity cards. */
  decoded(name: string): string {
    const plain = (text: string) => Buffer.from(text, 'base64').toString()
    return plain(plain(this.text(name)))
  }
  number(name: string, missing = 0): number {
    const value = Number(this.text(name) || missing)
    return Number.isFinite(value) ? value : missing
  }
  flag = (name: string) => ['true', '1'].includes(this.text(name).toLowerCase())
  /** A list of texts; servers also take one joined by commas. */
  list(name: string): string[] {
    const value = this.get(name)
    return Array.isArray(value) ? value.map(String) : this.text(name).split(',').filter(Boolean)
  }
  /** The fields of a record inside; none when there is no such record. */
  record = (name: string) => new Fields(Object(this.get(name)))
  records(name: string): Fields[] {
    const value = this.get(name)
    return Array.isArray(value)
      ? value.filter(entry => entry && typeof entry === 'object').map(entry => new Fields(entry))
      : []
  }
}

export class Call extends Fields {
  /** The body as it came, for the few actions that take a bare list. */
  readonly body: unknown
  readonly user?: Account
  /** A text message that this call sends to the phone that made it. */
  textMessage = ''
  /** `Msg` of a successful answer, for the few that tell something there. */
  message = ''
  /** Where the phone reached the services, for the full addresses in an answer. */
  origin = ''

  /** The token it came with, as it came. */
  readonly token: string

  constructor(values: object, body: unknown, token = '', user?: Account) {
    super(values)
    this.body = body
    this.token = token
    this.user = user
  }
}

/** A refusal that the app shows to the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

export function refuse(message: string, code?: number): never {
  throw new Refusal(message, code)
}

export type Handler = (call: Call) => unknown
/** Handlers by "Controller/Action". What one returns becomes the answer's Data. */
export type Controller = Record<string, Handler>

export type SignedInCall = Call & { user: Account }

/** Only for a signed-in user. */
export const signedIn =
  (handler: (call: SignedInCall) => unknown): Handler =>
  call => {
    if (!call.user) refuse('请先登录', 401)
    return handler(call as SignedInCall)
  }

/** One page of a list, by whichever names this list gives its page and size. */
export function paged<T>(rows: T[], call: Fields) {
  const index = call.number('pageIndex') || call.number('pageNum') || call.number('productPageIndex') || 1
  const size = call.number('pageSize') || call.number('pageRows') || call.number('productPageSize') || 10
  return { List: rows.slice((index - 1) * size, index * size), TotalCount: rows.length }
}
