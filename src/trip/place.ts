import { addressAt, locatePoint } from '@/platform/location'
import { PhoneError } from '@/platform/phoneError'
import { refusal } from '@/shell/api/refused'
import type { Page } from '@/shell/page/page'
import { offerLocationSettings } from '@/shell/parts/locationHelp'

/** How long a location is reused. Several rental pages need it one after the other. */
const FRESH = 120000

/** Caches the result of `find` for that time. Failures aren't cached. */
function kept<Found>(find: () => Promise<Found>) {
  let last: { found: Promise<Found>; at: number } | undefined
  return () => {
    if (last && Date.now() - last.at < FRESH) return last.found
    const own = (last = { found: find(), at: Date.now() })
    own.found.catch(() => last === own && (last = undefined))
    return own.found
  }
}

/** The phone's location. */
export const phonePoint = kept(() => locatePoint())
/** The phone's address, which takes longer. */
export const phonePlace = kept(async () => {
  const { longitude, latitude } = await phonePoint()
  return addressAt(longitude, latitude)
})

/**
 * `phonePoint().catch(unplaced(page))`: the page shows that the location is missing, and offers the phone's settings.
 */
export const unplaced =
  (page: Page) =>
  (error: unknown): never => {
    void offerLocationSettings(page, error)
    const isRefused = error instanceof PhoneError && error.reason === 'refused'
    throw refusal(isRefused ? '您已拒绝定位,请开启' : '获取定位失败')
  }
