import type { PickedFile } from '@/platform/media'
import { upload } from '@/shell/api/upload'
import type { OrderProduct } from './order'

/** What the buyer says of one product. */
export interface Rating {
  product: OrderProduct
  score: number
  comment: string
  pictures: PickedFile[]
}

export const newRating = (product: OrderProduct): Rating => ({ product, score: 5, comment: '', pictures: [] })

/** Uploads the pictures of a review, and resolves with their keys by product. */
export async function uploadPictures(ratings: Rating[]) {
  const keys = await upload(
    'ProductReviews',
    ratings.flatMap(rating => rating.pictures),
  )
  return ratings.map(({ pictures }) => keys.splice(0, pictures.length))
}
