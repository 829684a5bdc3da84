/** A scan of the carrier, as the server sends it. */
export interface Trace {
  /** Date and time with a blank between them. */
  AcceptTime: string
  AcceptStation: string
}

/** What the carrier knows of a parcel; its scans stand oldest first. */
export interface Parcel {
  Success: boolean
  /** Why there is nothing to show. */
  Reason: string
  /** 0 nothing yet, 1 collected, 2 on its way, 3 signed for, 4 a problem. */
  State: number
  ShipperName: string
  LogisticCode: string
  Traces: Trace[]
}

/** What the list of scans shows: the newest first, each with its date and its time. */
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
  Traces: (Traces ?? [])
    .map(({ AcceptTime, AcceptStation }) => ({ timeArr: AcceptTime.split(' '), AcceptStation }))
    .reverse(),
})
