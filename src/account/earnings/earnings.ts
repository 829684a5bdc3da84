/** What the user has earned; sums are in yuan. */
export interface ProfitInfo {
  /** What can be withdrawn now. */
  WithdrawalRakeBack?: number
  DayBackAccount?: number
  MonthRakeBack?: number
  SumRakeBack?: number
}

export interface WithdrawInit {
  /** How money is paid out: `TO_CARD` or `BY_PARTNER`. */
  WithdrawalPassageway: number
  ToMinpaySign?: boolean
  MinPayScontractUrl?: string
}

/** To a bank card. */
export const TO_CARD = 1
/** By a partner with whom the user has a contract. */
export const BY_PARTNER = 2

export interface Profit {
  SourceUserName: string
  RakebackMoney: number
  RakebackTime: string
  /** Comes with the settlement of its month and isn't credited yet. */
  IsSettlement: boolean
  RakebackTypeStr: string
}

interface Withdrawal {
  /** The bank, or the service that pays the money out. */
  BackName: string
  WithdrawAmount: number
}
export const titleOf = ({ BackName }: Withdrawal) => ['余额', BackName].filter(Boolean).join('-')

export interface AuditRow extends Withdrawal {
  CreationTime: string
  StatusInt: number
  StatusIntStr: string
  AuditFailCause?: string
}
export interface WithdrawalRow extends Withdrawal {
  Id: string
  AuditTime: string
}
export interface WithdrawalDetail extends Withdrawal {
  CreationTime: string
  /** Empty until the money has arrived. */
  CompletedTime?: string
  BankCardNumber: string
  WithdrawNumber: string
}

export const isRefused = ({ StatusInt }: AuditRow) => Number(StatusInt) === 3

/** Does the partner want a contract before the first withdrawal? */
export const hasToSign = ({ WithdrawalPassageway, ToMinpaySign }: WithdrawInit) =>
  Number(WithdrawalPassageway) === BY_PARTNER && !!ToMinpaySign
