import { mustHave } from '@/shell/api/call'
import { list, number, type Read, record, text } from '@/shell/api/record'
import { tripCall } from '@/shell/rental/tripCall'

const Bike = record({
  lat: text,
  lng: text,
  /** "on", or "off" when the network doesn't reach it. */
  online: text,
  /** In km/h. */
  speed: number,
  /** When it reported this. */
  hbTime: text,
})
/** What an e-bike reports of itself. */
export type Bike = Read<typeof Bike>

export async function askForBike(scanCode: string, lost?: string) {
  const places = await tripCall('/bike/getBikePosition', { scanCode }, { method: 'GET', lost }).then(list(Bike))
  return mustHave(places.at(0), '获取位置失败')
}
