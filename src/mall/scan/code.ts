import { findRow } from '@/shell/page/navigation'

/** The value of a key, anywhere in a scanned text. */
export const valueIn = (text: string, key: string) => (text.split(`${key}=`)[1] ?? '').split(/[&#]/)[0].trim()

const whole = (text: string) => text
const after = (key: string) => (text: string) => valueIn(text, key)
/** The rental side hands these out, and the app has no page for them. */
const nowhere = () => ''

/** What a code stands for: the first mark that it contains decides. Marks are case-sensitive. */
const marks = [
  ['shopId', 'rentalShop', whole],
  ['charger', 'chargingPile', after('charger')],
  ['zvqid', 'bike', after('zvqid')],
  ['CouponId', 'nothing', nowhere],
  ['inviteId', 'nothing', nowhere],
  ['vuid', 'group', after('vuid')],
  ['partId', 'nothing', nowhere],
  ['punchId', 'nothing', nowhere],
  [/^[^]{8}$/, 'device', nowhere],
  ['bms', 'battery', after('bms')],
  ['Lease', 'powerBank', nowhere],
  [/^/, 'unknown', nowhere],
] as const

export type CodeKind = (typeof marks)[number][1] | 'page'

/** A rental page is opened for the shop that its address names, and for the salesman. */
const isRentalShop = (path: string) => /^\/?(trip|navPage\/tripPage)\//.test(path) && !!valueIn(path, 'shopId')

/**
 * Tells what a scanned text stands for. The app's other pages are recognised by their path before any mark, since their
 * addresses name shops and coupons too. The mark of `wanted` takes precedence over everything else.
 */
export async function readCode(text: string, wanted?: CodeKind): Promise<{ kind: CodeKind; value: string }> {
  const found = marks.filter(([mark]) => (typeof mark === 'string' ? text.includes(mark) : mark.test(text)))
  const isWanted = found.find(([, kind]) => kind === wanted)
  const path = text.split('/#')[1] || text
  if (!isWanted && !isRentalShop(path) && (await findRow(path))) return { kind: 'page', value: path }
  const [, kind, value] = isWanted ?? found[0]
  return { kind, value: value(text) }
}

/** The shop of a rental shop's code, and the salesman who handed it out: he stands before the shop. */
export const readShop = (text: string) => ({
  shopId: valueIn(text, 'shopId'),
  merchantId: valueIn(text.split('shopId')[0], 'userId'),
})

/** The recommender who invites by a joining code; other codes have none. */
export const readRecommender = (text: string) =>
  text.includes('partner/dredge') ? valueIn(text, 'PUserID') : undefined
