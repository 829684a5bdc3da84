/*
 * Serves product pages, reviews, a shop's goods and the user's favourites, and sets up the
 * automatic chat replies of the shops. Signed-in and shared product pages are built by the same
 * productInfo, which fills in the personal fields only when it gets an account. The robots are
 * registered once, while the module loads.
 */
import { type Account, sharerByPhone } from '../core/accounts.ts'
import { type Call, type Controller, paged, signedIn, type SignedInCall } from '../core/call.ts'
import { didTask } from '../core/tasks.ts'
import { isOwnShop } from '../merchant/shops.ts'
import { addRobot } from '../shell/chat.ts'
import { findGoods, findShop, type Goods, goods, goodsRow, orderGoods, promotion, shops } from './catalogue.ts'
import { favouriteGoods, mark, seenGoods } from './marks.ts'
import { findProduct } from './meals.ts'
import { boughtBy } from './orderModel.ts'
import { reviewRecord, reviewsOf } from './reviewModel.ts'

/** One product with everything that its page shows to this user. */
function productInfo(item: Goods, account?: Account) {
  const shop = findShop(item.ShopId)
  // The first spec gives the prices at the top of the page, so an item needs at least one.
  // VIPDiscountAmount below is rounded to two decimals because of floating point: 0.3 - 0.1 would
  // otherwise show as 0.19999999999999998.
  const { Price, MemberPrice, ActivityPrice, PreSaleTime } = item.specs[0]
  const { ProductId, ProductName, ProductDescribe, ProductDetails, PurchaseNumber, MaxBuyCount } = item
  return {
    ProductId,
    ProductName,
    ProductDescribe,
    ProductDetails,
    PurchaseNumber,
    MaxBuyCount,
    Price,
    MemberPrice,
    ActivityPrice,
    PreSaleTime,
    ProductImageList: item.pictures.map(ImagePath => ({ ImagePath })),
    VIPDiscountAmount: Math.round((Price - MemberPrice) * 100) / 100,
    ActiveProductType: item.activity,
    ...promotion(item),
    ProductOrderCount: account ? boughtBy(account, ProductId) : 0,
    IsCollection: !!account && favouriteGoods(account).has(ProductId),
    IsMerchant: isOwnShop(account, item.ShopId),
    IsFreeShipping: !shop.freight,
    ShopId: shop.ShopId,
    ShopName: shop.ShopName,
    ShopPortraitImageUrl: shop.ShopPortraitImageUrl,
    ShopCityName: shop.ShopCityName,
    UserSig: shop.UserSig,
    PurchaseVolume: item.sold,
    ProductSpecsList: item.specs,
  }
}

/**
 * Also writes: the product becomes the newest in the user's viewed goods. The shared page calls
 * productInfo directly and leaves no such trace.
 */
function lookAt(call: SignedInCall) {
  const item = findGoods(call.text('productId'))
  mark(seenGoods(call.user), item.ProductId)
  return productInfo(item, call.user)
}

const reviewPage = (call: Call) => paged(reviewsOf(call.text('productId')).map(reviewRecord), call)

export function shopRecord(call: Call) {
  const { ShopId, ShopName, ShopPortraitImageUrl, UserSig } = findShop(call.text('shopId'))
  return { ShopId, ShopName, ShopPortraitImageUrl, UserSig, IsEnable: 0, ShopCouponsList: [] }
}

export function shopGoods(call: Call) {
  // Both sides are put in lower case. Without a search text every product of the shop matches.
  const name = call.text('productName').toLowerCase()
  const { ShopId } = findShop(call.text('shopId'))
  const found = goods.filter(item => item.ShopId === ShopId && item.ProductName.toLowerCase().includes(name))
  // Sorts all matches before cutting out the page; the other way round, each page would be sorted
  // on its own.
  return paged(orderGoods(found, call.number('productSort'), call.flag('isDesc')).map(goodsRow), call)
}

export const productsAndShops: Controller = {
  'Product/QueryProductInfo': signedIn(lookAt),
  'Product/QueryRecommenderProductInfo': signedIn(lookAt),
  'Share/ShareProduct': call => productInfo(findGoods(call.text('productId'))),
  'ProductReviews/GetProductReviewsList': signedIn(reviewPage),
  'Share/GetProductReviewsList': reviewPage,
  'Product/AddProductCollection': signedIn(call =>
    mark(favouriteGoods(call.user), findProduct(call.text('productId')).ProductId),
  ),
  'Product/DeleteProductCollection': signedIn(call => {
    // The ids are not looked up, so one that isn't a favourite is simply passed over.
    for (const id of call.list('productId')) favouriteGoods(call.user).delete(id)
  }),
  'User/GetNameOrPictureByPhone'(call) {
    const phone = Buffer.from(call.text('userPhone'), 'base64').toString()
    // An unknown number gives empty fields and no refusal.
    const { UserName = '', UserPicture = '' } = sharerByPhone(phone) ?? {}
    // Tells whether the caller is signed in and says nothing about the phone number.
    return { UserName, UserPicture, IsValidTooken: !!call.user }
  },
  'CharmValueRecord/ShareProductReturnCharmValue': signedIn(call => void didTask(call.user, '分享商品')),
}

/**
 * The first match wins, so the order matters: a question with both 发货 and 优惠 gets the answer about
 * delivery.
 */
const answers: [about: RegExp, reply: string][] = [
  // a product card has a link
  [/<a/, '亲，这款有现货，需要帮您介绍一下吗？'],
  [/发货|物流|快递|多久/, '亲，现货商品48小时内发出，预售商品以页面标注的日期为准哦～'],
  [/退|换|坏|破损/, '亲，支持7天无理由退换。请在订单详情里提交申请，附上照片会处理得更快～'],
  [/优惠|便宜|券|打折/, '亲，店铺优惠券可以在商品页的“店铺优惠券”里领取，会员下单还有会员价～'],
]
// A text that matches no pattern gets a greeting with the shop's name.
for (const { UserSig, ShopName } of shops)
  addRobot(
    UserSig,
    text => answers.find(([about]) => about.test(text))?.[1] ?? `您好，这里是${ShopName}，很高兴为您服务～`,
  )
