import { stamp } from '../core/wallet.ts'
import { goods, specText } from './catalogue.ts'

export interface Review {
  ProductId: string
  UserName: string
  UserPicture: string
  IsAnonymous: boolean
  Score: number
  CreationTime: string
  ProductSpecs: string
  ProductComment: string
  ImageUrl: string[]
  ShopReply: string
}

const people = ['小**明', '阿**丽', '吃**货', '老**王', '橙**子', '追**风']
const faces = ['woman-teacher', 'man-farmer', 'girl', 'boy', 'panda', 'fox']
const words = [
  '包装很用心，东西和描述一致，用了一周没有任何问题。',
  '第二次回购了，家里人都说好，会继续支持这家店。',
  '物流很快，第二天就到了，客服也很耐心。',
  '性价比很高，活动价入手很划算。',
  '颜色比图片还好看，细节做得不错。',
  '整体满意，如果包装再环保一点就更好了。',
]

/** Reviews of all goods, the newest first. */
export const reviews: Review[] = goods.flatMap((item, index) =>
  Array.from({ length: index % 9 === 8 ? 0 : 3 + (index % 5) * 4 }, (_, at) => {
    const seed = index * 5 + at * 7
    return {
      ProductId: item.ProductId,
      UserName: people[seed % people.length],
      UserPicture: `/img/${faces[seed % faces.length]}.svg`,
      IsAnonymous: seed % 6 === 0,
      Score: seed % 4 === 3 ? 4 : 5,
      CreationTime: stamp(Date.now() - (at + 1) * 1.7 * 86400000),
      ProductSpecs: specText(item.specs[seed % item.specs.length]),
      ProductComment: words[seed % words.length],
      ImageUrl: seed % 3 === 0 ? item.pictures.slice(0, 1 + (seed % 2)) : [],
      ShopReply: seed % 8 === 0 ? '感谢您的支持，欢迎再次光临～' : '',
    }
  }),
)

export const addReview = (review: Review) => void reviews.unshift(review)
export const reviewsOf = (productId: string) => reviews.filter(review => review.ProductId === productId)
