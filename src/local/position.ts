import { locatePoint } from '@/platform/location'
import { notice } from '@/shell/dialogs'
import { useLocalSale } from '@/shell/store/localSale'

/**
 * The position that all of local life counts from: the phone's, or the middle of a chosen city. It lives in memory
 * only.
 */
export const isLocated = () => Number(useLocalSale().location.latitude) > 0

/** Where the phone is; undefined, and told to the person, when nobody knows. */
export async function findPosition() {
  try {
    return await locatePoint()
  } catch {
    notice('获取定位失败,可能会导致部分功能不可用,请确保手机开启GPS定位功能', undefined, 2000)
  }
}
