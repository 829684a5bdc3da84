import { locate, locatePoint } from '@/platform/location'
import { PhoneError } from '@/platform/standIn'
import { refusal } from '@/shell/api/tripRequest'

/** A page that lists what is near says when nobody knows where the phone is, and offers to look again. */
function explain(error: unknown): never {
  const isRefused = error instanceof PhoneError && error.reason === 'refused'
  throw refusal(isRefused ? '您已拒绝定位,请开启' : '获取定位失败')
}
export const findPlace = () => locate().catch(explain)
/** The same without the address, which takes longer. */
export const findPoint = () => locatePoint().catch(explain)
