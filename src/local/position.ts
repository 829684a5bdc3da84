import { addressAt, locatePoint } from '@/platform/location'
import { notice } from '@/shell/page/dialogs'
import { position } from '@/shell/store/position'

export const LOCATING_FAILED = '获取定位失败,可能会导致部分功能不可用,请确保手机开启GPS定位功能'

/** The phone's position. When it can't be had, tells the user and returns undefined. */
export async function findPosition(failure = LOCATING_FAILED) {
  try {
    return await locatePoint()
  } catch {
    notice(failure)
  }
}

/** Takes the phone's position for all of local life, unless a city was chosen meanwhile. Its own city follows. */
export async function followPhone(failure?: string) {
  const before = position.value
  const point = await findPosition(failure)
  if (point && position.value === before) {
    position.value = point
    void nameCity()
  }
  return point
}

/** Asks for the city at the position, and leaves the position as it is. */
export async function nameCity() {
  const here = position.value
  if (!here) return
  try {
    const { city } = await addressAt(here.longitude, here.latitude)
    if (position.value === here) position.value = { ...here, city }
  } catch {
    notice(LOCATING_FAILED)
  }
}
