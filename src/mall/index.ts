/** What the other areas use of the mall. */
export { toPayment } from './payment/toPayment'
/** The page by which a web page shown inside the app leads back into it. */
export const webReturnPage = () => import('./payment/WebReturnPage.vue')
export { default as Logistics } from './orders/Logistics.vue'
export { parcelRows, type Parcel } from './orders/parcel'
export { default as CardOffer } from './checkout/CardOffer.vue'
export { default as GoodsPrices } from './goods/GoodsPrices.vue'
export { default as ScanButton } from './scan/ScanButton.vue'
