import { type Controller, paged } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { drawIcon } from '../core/pictures.ts'
import { classes, flashTurn, type Goods, goods, goodsRow, stockOf, timeLeft } from '../mall/catalogue.ts'
import { rebates } from './rebates.ts'

const salePieces = (item: Goods) => item.specs.reduce((sum, spec) => sum + spec.ActivityStockAmount, 0)
/** The pieces with which a sale began: some were sold before the first look at it. */
const offered = new Map(goods.map((item, index) => [item, salePieces(item) + 15 + ((index * 17) % 60)]))

/** The turn that runs, and those after it. */
const turns = [
  { after: 0, StateName: '抢购中' },
  { after: 1, StateName: '即将开始' },
  { after: 2, StateName: '即将开始' },
]

const badge = `data:image/svg+xml,${encodeURIComponent(drawIcon('celebrate-fill', '#fff', '#e0131c'))}`

/** Flash sales, daily specials, activities and the partner's goods. */
export const sales: Controller = {
  ...rebates,

  'Promotion/GetPromotionTime': call =>
    call.text('promotionActivityId') !== 'flash'
      ? []
      : turns.map(({ after, StateName }) => {
          const { number, start, end } = flashTurn(after)
          return {
            PromotionTimeId: String(number),
            DateTimeName: stamp(start).slice(11, 16),
            StateName,
            EndTime: timeLeft(end),
          }
        }),
  'Promotion/GetPromotionProductList'(call) {
    const turn = call.number('promotionTimeId', -1)
    const found = goods.filter(item => item.activity === 1 && item.slot === turn % 3)
    const isToCome = turn > flashTurn().number
    const { List, TotalCount } = paged(found, call)
    const rows = List.map(item => ({
      ...goodsRow(item),
      StockQuantity: isToCome ? offered.get(item) : salePieces(item),
      SumStockQuantity: offered.get(item),
    }))
    return { List: rows, TotalCount }
  },

  'SpecialArea/APPGetSpecialAreaProductList'(call) {
    const isOpen = call.text('specialAreaId') === 'special'
    return paged(isOpen ? goods.filter(item => item.activity === 3).map(goodsRow) : [], call)
  },

  'CommonActivity/GetActivityBackground': () => '/img/advert/week.svg',
  'CommonActivity/GetActivityProductType': () => classes.map(({ id, name }) => ({ PthdcId: id, CategoryName: name })),
  'CommonActivity/GetActivityProduct'(call) {
    const type = call.text('pthdcId')
    const found = goods.filter(item => item.activity && item.typeId.startsWith(type))
    const isSpecial = ({ activity }: Goods) => Number(activity === 3)
    // special offers, which have a list of their own, come last
    const rows = found
      .sort((one, other) => isSpecial(one) - isSpecial(other))
      .map(item => ({
        ...goodsRow(item),
        ProductStock: item.specs.reduce((sum, spec) => sum + stockOf(item, spec), 0),
      }))
    return { ActivityLogPath: badge, GetActivityProductList: paged(rows, call) }
  },
}
