import { $dnsurl } from '@/shell/settings'

/** What comes after a key, up to the next value of the address. */
const after = (key: string) => (text: string) => (text.split(key)[1] ?? '').split('&')[0]
const whole = (text: string) => text

/** The rental side hands these out, and the app has no page for them. */
const nowhere = () => ''

/** The page that a link into the app leads to. */
const pagePath = (text: string) => text.split('/#')[1] || text

/** What a code stands for, by the first mark that it bears. Letter case counts. */
const marks = [
  // pages have shops and coupons in their addresses too
  [`${$dnsurl}/#/`, 'page', pagePath],
  ['shopId', 'rentalShop', whole],
  ['charger', 'chargingPile', after('charger=')],
  ['zvqid', 'bike', after('zvqid=')],
  ['CouponId', 'nothing', nowhere],
  ['inviteId', 'nothing', nowhere],
  ['vuid', 'group', after('vuid=')],
  ['partId', 'nothing', nowhere],
  ['punchId', 'nothing', nowhere],
  [/^[^]{8}$/, 'nothing', nowhere],
  ['bms', 'battery', after('bms=')],
  ['Lease', 'powerBank', nowhere],
  [/^/, 'page', pagePath],
] as const

export type CodeKind = (typeof marks)[number][1]

export function readCode(text: string): { kind: CodeKind; value: string } {
  const [, kind, value] = marks.find(([mark]) => (typeof mark === 'string' ? text.includes(mark) : mark.test(text)))!
  return { kind, value: value(text) }
}

/** The shop of a rental shop's code, and the salesman who handed it out. */
export function readShop(text: string): { shopId: string; merchantId: string } {
  return { shopId: after('shopId=')(text), merchantId: after('userId=')(text.split('shopId=')[0]) }
}

/** The recommender who invites by a joining code; other codes have none. */
export const readRecommender = (text: string) => (text.includes('partner/dredge') ? after('PUserID=')(text) : undefined)
