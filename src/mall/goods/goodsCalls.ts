import { call } from '@/shell/api/call'
import { paged } from '@/shell/api/record'
import { Review } from './ReviewRow.vue'

/** One page of a product's reviews. Visitors ask the `Share` controller. */
export const askForReviews = (page: object, isSignedIn: boolean, showLoading = true) =>
  call(`${isSignedIn ? 'ProductReviews' : 'Share'}/GetProductReviewsList`, page, { showLoading }).then(paged(Review))
