/** What the other areas use of the mall. */
export { toPayment } from './payment/toPayment'
