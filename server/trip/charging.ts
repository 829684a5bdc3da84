import type { TripHandlers } from './handlers.ts'

export const charging: TripHandlers = {
  // no pile is there yet
  '/OrderChargeController/OrderList': () => ({ records: [], total: 0 }),
}
