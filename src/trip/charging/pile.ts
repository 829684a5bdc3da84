import { number, optional, type Read, record, text } from '@/shell/api/record'

const ChargingPile = record({
  /** See `stateOf`. */
  status: optional(number),
  /** When the pile reported it, in seconds. */
  timestamp: number,
  deviceNo: text,
  deviceName: text,
  deviceShopName: text,
  deviceShopUserPhone: text,
  /** The shop that gets the money, and what a start costs there, in yuan. */
  shop: text,
  dayOver: text,
  /** The rider whose charge is running, and what he pays for the time. */
  uid: text,
  price: text,
})
/** A charging pile, as it has reported last. */
export type ChargingPile = Read<typeof ChargingPile>

/** Its answer comes in parts, any of which may be missing. */
export function readPile(data: unknown): ChargingPile {
  const { body, MerchantMeal, OrderCharge, merchantDeviceVo } = Object(data)
  return ChargingPile({
    ...merchantDeviceVo,
    status: body?.status,
    timestamp: body?.timestamp,
    shop: MerchantMeal?.shop,
    dayOver: MerchantMeal?.dayOver,
    uid: OrderCharge?.uid,
    price: OrderCharge?.price,
  })!
}

export const CONNECTED = 1
export const CHARGING = 2
export const BROKEN = 4

interface PileState {
  /** Its place among `pileSteps`. */
  step?: number
  isBad?: boolean
  /** A warning is repeated until its cause is gone, news come once. */
  warning?: string
  news?: string
}
const pileStates: Record<number, PileState | undefined> = {
  [-1]: { step: 1, isBad: true, warning: '充电桩离线，请检查充电桩是否开启' },
  0: { step: 2, warning: '充电桩在线，请检查是否与电池连接' },
  [CONNECTED]: { step: 3, news: '已连接电池，请查询充电卡余额是否满10元' },
  [CHARGING]: { step: 4 },
  3: { step: 5, news: '充电结束，请提醒用户拔下充电枪' },
  [BROKEN]: { step: 0, isBad: true, warning: '充电桩故障，请换别的充电桩' },
}
/** In a state that the app doesn't know, it only says that it goes on checking. */
export const stateOf = (status = NaN) => pileStates[status] ?? { warning: '' }

export const pileSteps = [
  { title: '充电桩故障', desc: '联系负责人或请换别的充电桩' },
  { title: '充电桩离线', desc: '请检查充电桩是否开启' },
  { title: '充电桩在线', desc: '请检查充电桩是否与电池连接' },
  {
    title: '充电桩与电池已连接',
    desc: '请检查充电卡余额是否满10元，如果不足请充值，足够的话请点击按钮开始充电',
  },
  { title: '正在充电中', desc: '请排队充电' },
  { title: '充电结束', desc: '请提醒用户拔下充电枪,回归原位' },
]

/** What this phone has stored at the start of a charge. */
interface ChargeMarks {
  markchargePileNo: string
  markchargeprice: string
  markchargestartingprice: string
}
const bare = (pileNo: string) => pileNo.replace(/^0+/, '')
/** A pile's number may stand with or without zeros before it. */
export const isSamePile = (one: string, other: string) => bare(one) === bare(other)

/** What the running charge at a pile costs: as stored here, or as the pile tells when it began on another phone. */
export const pricesAt = (pileNo: string, pile: ChargingPile, marks: ChargeMarks) =>
  isSamePile(marks.markchargePileNo, pileNo)
    ? { price: marks.markchargeprice, staringprice: marks.markchargestartingprice }
    : { price: pile.price, staringprice: pile.dayOver }
