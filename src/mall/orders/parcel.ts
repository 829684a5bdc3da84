import { flag, list, number, type Read, record, text } from '@/shell/api/record'

/** What the carrier knows of a parcel. */
export const Parcel = record({
  Success: flag,
  /** Why there is nothing to show. */
  Reason: text,
  /** 0 nothing yet, 1 collected, 2 on its way, 3 signed for, 4 a problem. */
  State: number,
  ShipperName: text,
  /** Only the tracking of the store has it. */
  ShipperCode: text,
  LogisticCode: text,
  /** Its scans, the oldest first. `AcceptTime` is date and time with a blank between them. */
  Traces: list(record({ AcceptTime: text, AcceptStation: text })),
})
export type Parcel = Read<typeof Parcel>

/** The scans as they are listed: the newest first, with date and time apart. */
export interface ParcelRows {
  State?: number
  Traces?: { timeArr: string[]; AcceptStation: string }[]
}

const words = ['暂无物流信息', '已揽件', '配送中', '已签收', '问题件']
export const parcelState = (state: number) => words[state] ?? ''
/** Who moves next: the carrier, until the parcel is there or needs the buyer. */
export const parcelKind = (state: number) => (['closed', 'wait', 'wait', 'done', 'act'] as const)[state] ?? 'closed'

export const parcelRows = ({ State, Traces }: Pick<Parcel, 'State' | 'Traces'>): ParcelRows => ({
  State,
  Traces: Traces.map(({ AcceptTime, AcceptStation }) => ({ timeArr: AcceptTime.split(' '), AcceptStation })).reverse(),
})
