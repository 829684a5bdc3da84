import { complete, listOf } from '@/shell/api/answer'

/** Something that a phone or a fuel card can be topped up with. */
export interface Item {
  ItemId: string | number
  /** In yuan. */
  ItemPrice: number
  ItemName: string
}

export const readItems = (list: unknown): Item[] =>
  listOf<Item>(list).map(item => complete(item, { numbers: ['ItemPrice'], texts: ['ItemName'] }))
