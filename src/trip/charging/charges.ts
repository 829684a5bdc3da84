import { number, type Read, record, text } from '@/shell/api/record'
import { theRider } from '@/shell/rental/riderLogin'
import { tripCall } from '@/shell/rental/tripCall'
import { askForLatest } from '../cards/records'
import { readPile } from './pile'

export const askForPile = (pileNo: string) =>
  tripCall('/OrderChargeController/getPileState', { pileNo }, { method: 'GET' }).then(readPile)

/** A charge as it is billed. */
const ChargeOrder = record({
  id: text,
  shop_name: text,
  status: number,
  pile_no: text,
  start_time: text,
  end_time: text,
  /** In seconds. */
  duration: number,
  /** In yuan. */
  pay: number,
})
export type ChargeOrder = Read<typeof ChargeOrder>

const RUNNING = 2
export const FINISHED = 5

async function askForCharges(state: number, pageSize: number) {
  const { id: uid } = await theRider()
  return askForLatest(ChargeOrder, '/OrderChargeController/OrderList', { pageSize, uid, state }, { json: true })
}
/** The rider's running charge in a list, since nobody has two. Undefined when the server sends no list. */
export const askForRunning = () => askForCharges(RUNNING, 1)
export const askForFinished = async () => (await askForCharges(FINISHED, 5000)) ?? []
