import { notice } from '@/shell/page/dialogs'
import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'
import type { RentalOrder } from '../order'
import { askForBike } from './bike'

/** What a battery drives: an e-bike of the brand, or the rider's own vehicle with its plate. */
export interface Vehicle {
  code: string
  speed?: number
  plate?: string
}

/** The rider's own vehicle, as he has put it on file. */
export const askForOwnVehicle = async () =>
  $http<{ id: string; number: string } | null>('/MemberVirtual/selectMemberVirtualByUserId', {
    userId: (await theRider()).id,
  })

/** E-bikes of the brand can be locked from here; other vehicles are only known by their plate. */
const isBrandVehicle = (code: string) => /^code-zvq(ddc|new)/.test(code)

/** The number of the vehicle that the rider has linked to his battery, '' for none. */
export const linkedTo = ({ mutual_bind_number: code }: RentalOrder) =>
  code && code !== 'undefined' ? String(code) : ''

export async function findVehicle(order: RentalOrder): Promise<Vehicle | undefined> {
  const code = linkedTo(order)
  if (!code) return
  if (isBrandVehicle(code)) {
    const { bike } = await askForBike(code, '请检查网络连接')
    return { code, speed: bike?.speed ?? 0 }
  }
  const { ok, msg, data } = await askForOwnVehicle()
  if (!ok) notice(msg)
  return data ? { code: data.id, plate: data.number } : undefined
}
