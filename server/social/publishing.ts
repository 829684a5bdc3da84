/*
 * Takes a new short video from a signed-in user, and tells whether that user has an open store.
 * The file, the text, the goods and the place are checked before the video joins the shared list,
 * where it starts as waiting. passLater then gets the change to passed together with a check that
 * the video is still waiting, so a verdict given in the meantime stands.
 */
import { passLater } from '../core/admin.ts'
import { type Controller, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { storedFile } from '../core/files.ts'
import { didTask } from '../core/tasks.ts'
import { findGoods } from '../mall/catalogue.ts'
import { findMeal } from '../mall/meals.ts'
import { nearbyShop } from '../mall/nearby.ts'
import { storeOf } from '../merchant/storeModel.ts'
import { addVideo, Audit, type Video } from './videoModel.ts'

const MOST_LETTERS = 140
const MOST_GOODS = 10

/** The id of the caller's store, '' without an open one. */
function openStore({ user }: SignedInCall) {
  const { AuditStatus, ShopId } = storeOf(user)
  return AuditStatus === 1 ? ShopId : ''
}

function ownGoods(call: SignedInCall) {
  const ids = call.list('productId')
  if (ids.length > MOST_GOODS) refuse(`最多关联${MOST_GOODS}件商品`)
  if (ids.some(id => findGoods(id).ShopId !== openStore(call))) refuse('只能关联自己店铺的商品')
  return ids
}

function linkedPlace(call: SignedInCall): Video['place'] {
  const id = call.text('associatedId')
  if (!id) return
  // Any type other than 2 is looked up as a shop.
  if (call.number('associatedType') === 2) return { type: 2, id, name: findMeal(id).ProductName }
  const { ShopName: name } = nearbyShop(id) ?? refuse('店铺不存在')
  return { type: 1, id, name }
}

/** Publishes short videos. They become public once they pass the review. */
export const publishing: Controller = {
  'Video/ShopState': signedIn(call => {
    const ShopId = openStore(call)
    return { IsState: !!ShopId, ShopId }
  }),
  'Video/UpdateVideo': signedIn(call => {
    const [file, text] = [call.text('videoUrl'), call.text('videoMsg')]
    // Keeps what follows '/files/': an address that ends in '/files/a.mp4' gives 'a.mp4', whatever
    // its host. The video stores the path alone.
    const [, key = ''] = file.split('/files/')
    if (!storedFile(key)) refuse('视频不存在，请重新上传')
    if (text.length > MOST_LETTERS) refuse(`最多输入${MOST_LETTERS}个字`)
    // ownGoods and linkedPlace run before addVideo does, so a refusal in either leaves no
    // half-made video in the list.
    const video = addVideo({
      author: call.user,
      file: `/files/${key}`,
      text,
      products: ownGoods(call),
      place: linkedPlace(call),
    })
    didTask(call.user, '发布视界视频', video.VideoId)
    passLater(
      () => video.audit === Audit.WAITING,
      () => (video.audit = Audit.PASSED),
    )
  }),
}
