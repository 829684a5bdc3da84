import { paths } from '@/shell/page/paths'
import type { Kind, Mark } from './marks'

const productId = (ids: Mark['Id'][]) => ({ productId: ids })

/** What can be a favourite, in the order of the tabs, with the fields that rows show and the page they open. */
interface FavouriteKind extends Kind {
  picture: 'ImagePath' | 'ShopPortraitImageUrl' | 'CourseUrl'
  name: 'ProductName' | 'ShopName' | 'CourseName'
  page: string
  parameter: string
}
export const favouriteKinds: FavouriteKind[] = [
  {
    title: '商品',
    url: 'Product/GetProductCollection',
    deleteUrl: 'Product/DeleteProductCollection',
    body: productId,
    none: '请选择商品',
    key: 'ProductId',
    picture: 'ImagePath',
    name: 'ProductName',
    page: paths.goods,
    parameter: 'productId',
  },
  {
    title: '店铺',
    url: 'ApplyShop/GetShopCollection',
    deleteUrl: 'ApplyShop/DeleteShopCollection',
    body: ids => ({ shopId: ids }),
    none: '请选择店铺',
    key: 'ShopId',
    picture: 'ShopPortraitImageUrl',
    name: 'ShopName',
    page: paths.localShop,
    parameter: 'shopId',
  },
  {
    title: '来学吧',
    url: 'Community/GetUserLikeCourse',
    deleteUrl: 'Community/DeleteUserLikeCourse',
    body: ids => ids,
    none: '请选择课程',
    sizeField: 'pageRows',
    key: 'Id',
    picture: 'CourseUrl',
    name: 'CourseName',
    page: 'communityPage/studydetailes/studydetailes',
    parameter: 'id',
  },
]

export const footprint: Kind = {
  title: '我的足迹',
  url: 'Product/QueryProductImprintList',
  deleteUrl: 'Product/DeleteImprints',
  body: productId,
  none: '请选择商品',
  key: 'ProductId',
}
