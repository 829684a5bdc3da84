import { orNothing } from '@/shell/api/errors'
import { id, record, text } from '@/shell/api/record'
import { orNotice } from '@/shell/api/refused'
import { theRider } from '@/shell/rental/riderLogin'
import { tripCall } from '@/shell/rental/tripCall'
import type { RentalOrder } from '../order'
import { askForBike } from './bike'

/** What a battery drives: an e-bike of the brand, or the rider's own vehicle with its plate. */
export interface Vehicle {
  code: string
  /** In km/h, when the e-bike reports it. */
  speed?: number
  plate?: string
}

const OwnVehicle = record({ id, number: text })
/** The rider's own vehicle, if he has registered one. */
export const askForOwnVehicle = async () =>
  OwnVehicle(await tripCall('/MemberVirtual/selectMemberVirtualByUserId', { userId: (await theRider()).id }))

/** E-bikes of the brand take commands from the app; other vehicles have only a plate. */
const isBrandVehicle = (code: string) => /^code-zvq(ddc|new)/.test(code)

/** The vehicle that is linked to the battery of an order. */
export async function findVehicle({ mutual_bind_number: code }: RentalOrder): Promise<Vehicle | undefined> {
  if (!code) return
  if (isBrandVehicle(code)) {
    const bike = await askForBike(code, '请检查网络连接').catch(orNothing)
    return { code, speed: bike?.speed }
  }
  const own = await askForOwnVehicle().catch(orNotice())
  return own && { code: String(own.id), plate: own.number }
}
