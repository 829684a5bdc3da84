import { complete } from '@/shell/api/answer'

/** One of the times at which an activity sells; the server begins with the one that runs. */
export interface TimeSlot {
  PromotionTimeId: string
  /** What it is called, such as 14:10. */
  DateTimeName: string
  StateName: string
  /** The hours, minutes and seconds that are left of it. */
  EndTime: string
}

/** A product in a flash sale. Prices are in yuan. */
export interface SaleGoods {
  ProductId: string
  ImagePath: string
  ProductName: string
  ActivityPrice: number
  Price: number
  StockQuantity: number
  SumStockQuantity: number
}
export const readSaleGoods = (goods: SaleGoods) =>
  complete(goods, {
    numbers: ['ActivityPrice', 'Price', 'StockQuantity', 'SumStockQuantity'],
    texts: ['ProductName'],
  })

/** "01:30:05" in ms; 0 for what isn't a time. */
export function duration(text?: string | null) {
  const [hours = 0, minutes = 0, seconds = 0] = (text ?? '').split(':').map(Number)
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
/** How it stands with a product, in the slot at a place of the list. */
export function saleState(place: number, slot: TimeSlot, goods: SaleGoods): SaleState {
  if (place && slot.StateName?.includes('结束')) return { text: '已结束', kind: 'closed' }
  if (place) return { text: '未开抢', kind: 'wait' }
  return goods.StockQuantity > 0 ? { text: '抢购中', kind: 'done' } : { text: '已抢完', kind: 'closed' }
}
