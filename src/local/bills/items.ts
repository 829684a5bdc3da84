import { id, list, number, type Read, record, text } from '@/shell/api/record'

/** Something that a phone or a fuel card can be topped up with. */
export const Item = record({
  ItemId: id,
  /** In yuan. */
  ItemPrice: number,
  ItemName: text,
})
export type Item = Read<typeof Item>
export const Items = list(Item)

/** Each carrier may have an item of its own for as much credit. */
export const isSameCredit = (item: Item, other?: Item) =>
  !!other && (item.ItemId === other.ItemId || (!!item.ItemName && item.ItemName === other.ItemName))

/** Shown to a user who tops up before the amounts are on the screen, and where there are none. */
export const CHOOSE_ITEM = '请确认充值金额'
export const NO_ITEMS = '暂无可充值的金额'
