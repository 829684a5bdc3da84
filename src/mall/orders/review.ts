import type { PickedFile } from '@/platform/media'
import { objectKeys } from '@/shell/api/upload'
import type { OrderProduct } from './order'

/** What the buyer says of one product. */
export interface Rating {
  product: OrderProduct
  score: number
  comment: string
  pictures: PickedFile[]
}

export const newRating = (product: OrderProduct): Rating => ({ product, score: 5, comment: '', pictures: [] })

/** Keys of all pictures of a review, by product. */
export function pictureKeys(ratings: Rating[]) {
  const keys = objectKeys(
    'ProductReviews',
    ratings.flatMap(rating => rating.pictures),
  )
  return ratings.map(({ pictures }) => keys.splice(0, pictures.length))
}
