import { addressAt, locatePoint } from '@/platform/location'
import { PhoneError } from '@/platform/standIn'
import { refusal } from '@/shell/api/tripRequest'
import type { Page } from '@/shell/page/page'
import { offerLocationSettings } from '@/shell/parts/locationHelp'

/** The pages of one rental ask for the phone's place one after the other. Nobody has gone far in this time. */
const FRESH = 120000

/** Finds something out once for all who ask in a while. What failed is tried again. */
function kept<Found>(find: () => Promise<Found>) {
  let last: { found: Promise<Found>; at: number } | undefined
  return () => {
    if (last && Date.now() - last.at < FRESH) return last.found
    const own = (last = { found: find(), at: Date.now() })
    own.found.catch(() => last === own && (last = undefined))
    return own.found
  }
}

/** Where the phone is. */
export const phonePoint = kept(() => locatePoint())
/** The same with its address, which takes longer. */
export const phonePlace = kept(async () => {
  const { longitude, latitude } = await phonePoint()
  return addressAt(longitude, latitude)
})

/**
 * A page that lists what is near says when nobody knows where the phone is, and offers to look again. It leads to the
 * settings where they keep the phone from being found.
 */
export const unplaced =
  (page: Page) =>
  (error: unknown): never => {
    void offerLocationSettings(page, error)
    const isRefused = error instanceof PhoneError && error.reason === 'refused'
    throw refusal(isRefused ? '您已拒绝定位,请开启' : '获取定位失败')
  }
