import { id, number, record, text, type Read } from '@/shell/api/record'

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

interface SaleState {
  text: string
  kind: 'done' | 'wait' | 'closed'
}
/** The state of a product in a time slot. `place` is the slot's index in the list. */
export function saleState(place: number, slot: TimeSlot, goods: SaleGoods): SaleState {
  if (place && slot.StateName.includes('结束')) return { text: '已结束', kind: 'closed' }
  if (place) return { text: '未开抢', kind: 'wait' }
  return goods.StockQuantity > 0 ? { text: '抢购中', kind: 'done' } : { text: '已抢完', kind: 'closed' }
}
