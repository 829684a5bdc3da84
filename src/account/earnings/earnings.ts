import { quietCall } from '@/shell/api/call'
import { flag, id, number, optional, paged, type Read, record, text } from '@/shell/api/record'

/** What the user has earned; sums are in yuan. */
const ProfitInfo = record({
  /** What can be withdrawn now. */
  WithdrawalRakeBack: number,
  DayBackAccount: number,
  MonthRakeBack: number,
  SumRakeBack: number,
})
export type ProfitInfo = Read<typeof ProfitInfo>

export const askForProfitInfo = () => quietCall('MyProfit/GetMyProfitInfo').then(ProfitInfo)

export const WithdrawInit = record({
  /** How money is paid out: `TO_CARD` or `BY_PARTNER`. */
  WithdrawalPassageway: number,
  ToMinpaySign: flag,
  MinPayScontractUrl: text,
})
export type WithdrawInit = Read<typeof WithdrawInit>

/** To a bank card. */
export const TO_CARD = 1
/** By a partner with whom the user has a contract. */
export const BY_PARTNER = 2

/** Does the partner want a contract before the first withdrawal? */
export const hasToSign = ({ WithdrawalPassageway, ToMinpaySign }: WithdrawInit) =>
  WithdrawalPassageway === BY_PARTNER && ToMinpaySign

/** The earnings of a month. */
export const MonthProfits = record({
  SumRakebackMoney: optional(number),
  ProfitDetailResult: paged(
    record({
      SourceUserName: text,
      RakebackMoney: number,
      RakebackTime: text,
      /** Comes with the settlement of its month and isn't credited yet. */
      IsSettlement: flag,
      RakebackTypeStr: text,
    }),
  ),
})

const withdrawalFields = {
  /** The bank, or the service that pays the money out. */
  BackName: text,
  WithdrawAmount: number,
}
export const titleOf = ({ BackName }: { BackName: string }) => ['余额', BackName].filter(Boolean).join('-')

export const AuditRow = record({
  ...withdrawalFields,
  CreationTime: text,
  StatusInt: number,
  StatusIntStr: text,
  AuditFailCause: text,
})
export const isRefused = ({ StatusInt }: Read<typeof AuditRow>) => StatusInt === 3

export const WithdrawalRow = record({ ...withdrawalFields, Id: id, AuditTime: text })
export const WithdrawalDetail = record({
  ...withdrawalFields,
  CreationTime: text,
  /** Empty until the money has arrived. */
  CompletedTime: text,
  BankCardNumber: text,
  WithdrawNumber: text,
})
