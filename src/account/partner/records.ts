import { number, type Read, record, text } from '@/shell/api/record'
import { priceText } from '@/shell/text/money'

/** Somebody who counts for a recommender's tasks. Each kind has a detail and a time of its own. */
export const TaskRecord = record({
  UserPicture: text,
  UserName: text,
  UserPhone: text,
  PartnerLevelName: text,
  PayMoney: number,
  CardTypeStr: text,
  ShopName: text,
  AuditTime: text,
  CreationTime: text,
  AddTime: text,
})
export type TaskRecord = Read<typeof TaskRecord>

/** The kinds of records, by the `type` that asks for them. */
export const kinds = [
  { title: '推荐官', type: 1, detail: (record: TaskRecord) => record.PartnerLevelName },
  { title: '充值卡', type: 2, detail: (record: TaskRecord) => `￥${priceText(record.PayMoney)}` },
  { title: '会员卡', type: 3, detail: (record: TaskRecord) => record.CardTypeStr },
  { title: '商家入驻', type: 4, detail: (record: TaskRecord) => record.ShopName },
]

export const dayOf = ({ AuditTime, CreationTime, AddTime }: TaskRecord) =>
  (AuditTime || CreationTime || AddTime).slice(0, 10)
