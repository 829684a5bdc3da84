import { http, withQuery } from '@/platform/http'
import { complete, listOf } from '@/shell/api/answer'
import { Lost } from '@/shell/api/errors'
import { topPage } from '@/shell/page/navigation'
import { CABINET_URL } from '@/shell/settings'
import { refusal, type TripAnswer } from '@/shell/api/tripRequest'
import type { Door } from './swap'

const SILENT = '没有收到换电柜的回应，请再试一次'

/** Calls the service of the cabinets. It knows the rider by his number alone. */
export async function askCabinet<T = any>(action: string, fields: Record<string, unknown>): Promise<TripAnswer<T>> {
  const page = topPage.value?.key
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' }
  const body = withQuery('', fields).slice(1)
  try {
    const { text } = await http({ url: `${CABINET_URL}tlApi/${action}`, method: 'POST', headers, body })
    const { code, msg, data } = JSON.parse(text)
    return { ok: Number(code) === 1, msg: msg ?? '', data: data ?? null }
  } catch {
    throw new Lost(SILENT, page)
  }
}

const SMALL = 12
export async function askForDoors(deviceBindNumber: string, size: number, userId: unknown) {
  const action = size === SMALL ? 'getDeviceBoxList' : 'getNewDeviceBoxList'
  const { ok, msg, data } = await askCabinet(action, { deviceBindNumber, userId })
  const doors = listOf<Door>(data).map(door =>
    complete(door, { numbers: ['batteryPower'], texts: ['lockNumber', 'batteryNumber', 'batteryType'] }),
  )
  return { ok, msg, doors }
}

/** What a door was opened for. */
export const RETURN = 1
export const TAKE = 2

/**
 * What a door tells of itself: whether it stands open, and whether it feels a battery. Which one it is only the list of
 * doors can tell. On the word of a shut one a battery changes hands, so half an answer is none.
 */
export async function askDoor(deviceBindNumber: string, lockNumber: string, state: typeof RETURN | typeof TAKE) {
  const { ok, msg, data } = await askCabinet('isCloseLock', { deviceBindNumber, lockNumber, state })
  const [lock, battery] = [data?.lockState, data?.idCardNumber].map(value => String(value ?? ''))
  const isOpen = lock === '0'
  if (ok && !isOpen && !(lock && battery)) throw refusal(SILENT)
  return { ok, msg, isOpen, isFull: !!battery && battery !== '0' }
}
