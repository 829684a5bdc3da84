import { complete, listOf } from '@/shell/api/answer'

/** Something that a phone or a fuel card can be topped up with. */
export interface Item {
  ItemId: string | number
  /** In yuan. */
  ItemPrice: number
  ItemName: string
}

/** Each carrier may have an item of its own for as much credit. */
export const isSameCredit = (item: Item, other?: Item) =>
  !!other && (item.ItemId === other.ItemId || (!!item.ItemName && item.ItemName === other.ItemName))

/** What somebody reads who tops up before he has seen for how much, and where there is nothing to choose. */
export const CHOOSE_ITEM = '请确认充值金额'
export const NO_ITEMS = '暂无可充值的金额'

export const readItems = (list: unknown): Item[] =>
  listOf<Item>(list).map(item => complete(item, { numbers: ['ItemPrice'], texts: ['ItemName'] }))
