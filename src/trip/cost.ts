import { Refused } from '@/shell/api/errors'
import { number, optional, record } from '@/shell/api/record'
import { refusal } from '@/shell/api/refused'
import type { Rental } from '@/shell/rental/rentals'
import { tripCall } from '@/shell/rental/tripCall'

const FAILED = '获取费用失败'
/** What the rented device has cost so far, and the deposit held for it, in yuan. */
const Cost = record({ payment: number, paydeposit: optional(number) })
export const askForCost = (rental: Rental) =>
  tripCall(rental.calls.cost, {}, { lost: FAILED }).then(Cost, error => {
    throw error instanceof Refused ? refusal(FAILED) : error
  })
