import { http, queryOf } from '@/platform/http'
import { Lost, Refused } from '@/shell/api/errors'
import { flag, list, number, type Read, record, text } from '@/shell/api/record'
import { topPage } from '@/shell/page/navigation'
import { CABINET_URL } from '@/shell/settings'

const SILENT = '没有收到换电柜的回应，请再试一次'

/** Calls the service of the cabinets, as `tripCall` calls the rental side. It knows the rider by his id alone. */
async function callCabinet(action: string, fields: Record<string, unknown>): Promise<unknown> {
  const page = topPage.value?.key
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' }
  const request = http({ url: `${CABINET_URL}tlApi/${action}`, method: 'POST', headers, body: queryOf(fields) })
  const answer = await request.then(({ text }) => Object(JSON.parse(text))).catch(() => undefined)
  if (!answer) throw new Lost(SILENT, page)
  if (Number(answer.code) !== 1) throw new Refused(answer.msg || '出错啦', page)
  return answer.data
}

const Online = record({ deviceState: flag })
export const isCabinetOnline = async (deviceBindNumber: string) =>
  !!Online(await callCabinet('selectDeviceState', { deviceBindNumber }))?.deviceState

const Door = record({
  lockNumber: text,
  /** '' behind an empty door, as is the type. */
  batteryNumber: text,
  /** In percent. */
  batteryPower: number,
  batteryType: text,
})
/** A door of a cabinet, and the battery behind it. */
export type Door = Read<typeof Door>

const SMALL = 12
/** `size` is the number of doors. */
export const askForDoors = (deviceBindNumber: string, size: number, userId: unknown) =>
  callCabinet(size === SMALL ? 'getDeviceBoxList' : 'getNewDeviceBoxList', { deviceBindNumber, userId }).then(
    list(Door),
  )

const Opened = record({ lockNumber: text })
/** Opens an empty door. Resolves with its number, '' where the cabinet doesn't tell. */
export const openEmptyDoor = async (deviceBindNumber: string, userId: unknown) =>
  Opened(await callCabinet('openEmptyCabinet', { deviceBindNumber, userId }))?.lockNumber ?? ''

/** Opens a certain door. Resolves with the number of the one that has opened. */
export const unlockDoor = async (deviceNumber: string, lockNumber: string, userId: unknown) =>
  Opened(await callCabinet('openLock', { deviceNumber, lockNumber, userId, operateType: 2 }))?.lockNumber || lockNumber

/** What a door was opened for. */
export const RETURN = 1
export const TAKE = 2

const DoorState = record({ lockState: text, idCardNumber: text })
/**
 * Whether a door is open, and whether it senses a battery; only the list of doors tells which one. What a shut door says
 * decides who has which battery, so an incomplete answer counts as none.
 */
export async function askDoor(deviceBindNumber: string, lockNumber: string, state: typeof RETURN | typeof TAKE) {
  const answer = await callCabinet('isCloseLock', { deviceBindNumber, lockNumber, state })
  const { lockState = '', idCardNumber = '' } = DoorState(answer) ?? {}
  const isOpen = lockState === '0'
  if (!isOpen && !(lockState && idCardNumber)) throw new Lost(SILENT, topPage.value?.key, true)
  return { isOpen, isFull: !!idCardNumber && idCardNumber !== '0' }
}
