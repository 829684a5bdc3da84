import { orNothing } from '@/shell/api/errors'
import { number, type Read, record } from '@/shell/api/record'
import { tripCall } from '@/shell/rental/tripCall'

/** How many e-bikes and batteries a shop has free to rent. */
const Free = record({ bike: number, battery: number })
export type Free = Read<typeof Free>

/** Undefined when the rental side doesn't say. */
export const askForFree = (shopId: string | number) =>
  tripCall('/merchantShop/notLeased', { shopId }, { method: 'GET' }).then(Free).catch(orNothing)
