import { addressAt, locatePoint } from '@/platform/location'
import { notice } from '@/shell/page/dialogs'
import { useLocalSale } from '@/shell/store/localSale'

export const LOCATING_FAILED = '获取定位失败,可能会导致部分功能不可用,请确保手机开启GPS定位功能'

/**
 * The position that all of local life counts from: the phone's, or the middle of a chosen city. It lives in memory
 * only.
 */
export const isLocated = () => Number(useLocalSale().location.latitude) > 0

/** Where the phone is; undefined, and told to the person, when nobody knows. */
export async function findPosition(failure = LOCATING_FAILED) {
  try {
    return await locatePoint()
  } catch {
    notice(failure)
  }
}

/**
 * Takes the phone's position for all of local life, unless a city was chosen meanwhile. Its own city follows: it is
 * undefined until then, and '' when nobody knows it.
 */
export async function followPhone(failure?: string) {
  const sale = useLocalSale()
  const before = sale.location
  const point = await findPosition(failure)
  if (point && sale.location === before) {
    sale.SET_LOCALTION(point)
    void nameCity()
  }
  return point
}

/** Asks for the city at the position, and leaves the position as it is. */
export async function nameCity() {
  const sale = useLocalSale()
  const here = sale.location
  let city = ''
  try {
    city = (await addressAt(here.longitude, here.latitude)).city
  } catch {
    notice(LOCATING_FAILED)
  }
  if (sale.location === here) sale.SET_CITY(city)
}
