import type { Account } from '../core/accounts.ts'
import { type Controller, paged, signedIn } from '../core/call.ts'
import { goodsRow } from '../mall/catalogue.ts'
import { favouriteGoods, favouriteShops, mark, newestFirst, seenGoods } from '../mall/marks.ts'
import { productById } from '../mall/meals.ts'
import { nearbyShop } from '../mall/nearby.ts'
import { courses, likedCourses } from '../social/courseModel.ts'

type Marks = (account: Account) => Map<string, number>

/** Lists what a user marked, the newest first. */
const listed = (marks: Marks, find: (id: string) => object | undefined, most = Infinity) =>
  signedIn(call => {
    const rows = newestFirst(marks(call.user)).map(({ id }) => find(id))
    return paged(rows.filter(row => row !== undefined).slice(0, most), call)
  })
/** Deletes marks. Their ids are in a field, or the body is the list of ids. */
const unmarked = (marks: Marks, field = '') =>
  signedIn(call => {
    const ids = field ? call.list(field) : Array.isArray(call.body) ? call.body.map(String) : []
    for (const id of ids) marks(call.user).delete(id)
  })

const goods = (id: string) => {
  const item = productById(id)
  return item && goodsRow(item)
}
const course = (id: string) => courses.find(({ Id }) => Id === id)

const MOST_SEEN = 50

export const favourites: Controller = {
  'Product/GetProductCollection': listed(favouriteGoods, goods),
  'ApplyShop/GetShopCollection': listed(favouriteShops, nearbyShop),
  'ApplyShop/AddShopCollection': signedIn(call => mark(favouriteShops(call.user), call.text('shopId'))),
  'ApplyShop/DeleteShopCollection': unmarked(favouriteShops, 'shopId'),
  'Community/GetUserLikeCourse': listed(likedCourses, course),
  'Community/DeleteUserLikeCourse': unmarked(likedCourses),
  'Product/QueryProductImprintList': listed(seenGoods, goods, MOST_SEEN),
  'Product/DeleteImprints': unmarked(seenGoods, 'productId'),
}
