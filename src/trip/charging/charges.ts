import { complete } from '@/shell/api/answer'
import { theRider } from '@/shell/session/rider'
import { $http } from '@/shell/api/tripRequest'
import { askForRecords } from '../cards/records'
import { readPile } from './pile'

export async function askForPile(pileNo: string) {
  const { ok, msg, data } = await $http('/OrderChargeController/getPileState', { pileNo }, { method: 'GET' })
  return { ok, msg, pile: readPile(data) }
}

/** A charge as it is billed. */
export interface ChargeOrder {
  id: string
  shop_name: string
  status: number
  pile_no: string
  start_time: string
  end_time: string
  duration: number
  pay: number
}
const RUNNING = 2
export const FINISHED = 5

async function askForCharges(state: number, pageSize: number) {
  const { id: uid } = await theRider()
  const fields = { pageSize, uid, state }
  const orders = await askForRecords<ChargeOrder>('/OrderChargeController/OrderList', fields, { json: true })
  return orders.map(order =>
    complete(order, {
      numbers: ['status', 'duration', 'pay'],
      texts: ['id', 'shop_name', 'pile_no', 'start_time', 'end_time'],
    }),
  )
}
/** The rider's charge that runs now; nobody has two. */
export const findRunning = async () => (await askForCharges(RUNNING, 1))[0] as ChargeOrder | undefined
export const askForFinished = () => askForCharges(FINISHED, 5000)
