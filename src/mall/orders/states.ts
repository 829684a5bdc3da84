/** `ProcessStatus`: how far an order is, or its refund. */
export const UNPAID = 10
export const PAID = 20
export const SENT = 30
export const RECEIVED = 40
export const COMPLETED = 50
export const REFUND_ASKED = 400
export const REFUND_AGREED = 410
export const REFUND_REFUSED = 420
/** Before it was paid. Every cancelled order has it as its `OrderStatus`, whatever its refund is doing. */
export const CANCELLED = 500
export const REFUNDED = 510
