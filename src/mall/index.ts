/** What the other areas use of the mall. */
export { toPayment } from './payment/toPayment'
/** The page by which a web page shown inside the app leads back into it. */
export const webReturnPage = () => import('./payment/WebReturnPage.vue')
export { default as Logistics } from './orders/Logistics.vue'
export { parcelRows, type Parcel } from './orders/parcel'
export { default as CardOffer } from './checkout/CardOffer.vue'
export { useIfPay } from './checkout/ifPay'
export { useOrdering } from './checkout/ordering'
export { askToTopUp } from './coupons/askToTopUp'
export { default as RechargeEntry } from './goods/RechargeEntry.vue'
export { default as GoodsGrid } from './goods/GoodsGrid.vue'
export { default as OfferHead } from './browse/OfferHead.vue'
export { default as GoodsPrices } from './goods/GoodsPrices.vue'
export { default as ScanButton } from './scan/ScanButton.vue'
export { openCode, scanAction } from './scan/scan'
export { default as ReviewRow, type Review } from './goods/ReviewRow.vue'
export { default as SearchBar } from './search/SearchBar.vue'
export { default as SearchHistory } from './search/SearchHistory.vue'
