import { id, number, type Read, record, text } from '@/shell/api/record'

/** One of the times at which an activity sells; the server begins with the one that runs. */
export const TimeSlot = record({
  PromotionTimeId: id,
  /** What it is called, such as 14:10. */
  DateTimeName: text,
  StateName: text,
  /** The hours, minutes and seconds that are left of it. */
  EndTime: text,
})
export type TimeSlot = Read<typeof TimeSlot>

/** A product in a flash sale. Prices are in yuan. */
export const SaleGoods = record({
  ProductId: id,
  ImagePath: text,
  ProductName: text,
  ActivityPrice: number,
  Price: number,
  StockQuantity: number,
  SumStockQuantity: number,
})
export type SaleGoods = Read<typeof SaleGoods>

/** "01:30:05" in ms; 0 for what isn't a time. */
export function duration(text: string) {
  const [hours = 0, minutes = 0, seconds = 0] = text.split(':').map(Number)
  return ((hours * 60 + minutes) * 60 + seconds) * 1000 || 0
}

/** How much of a sale is gone, in whole percent. */
export function soldShare({ StockQuantity: left, SumStockQuantity: all }: SaleGoods) {
  return all > 0 ? Math.floor((Math.min(Math.max(all - left, 0), all) * 100) / all) : 0
}

/** The states of a product in a flash sale, each with its colour. */
export const saleKinds = { 未开抢: 'wait', 抢购中: 'done', 已抢完: 'closed' } as const
/** The state of a product, by the index of its time slot in the list. */
export const saleState = (place: number, { StockQuantity }: SaleGoods) =>
  place ? '未开抢' : StockQuantity > 0 ? '抢购中' : '已抢完'
