/** `ProcessStatus`: the state of an order, or of its refund. */
export const UNPAID = 10
export const PAID = 20
export const SENT = 30
export const RECEIVED = 40
export const COMPLETED = 50
export const REFUND_ASKED = 400
export const REFUND_AGREED = 410
export const REFUND_REFUSED = 420
/** Cancelled before it was paid. It is also the `OrderStatus` of every cancelled order, whatever the state of its refund. */
export const CANCELLED = 500
export const REFUNDED = 510

/** An order can be paid for so long after it was made, in ms. */
export const PAYABLE = 30 * 60000
