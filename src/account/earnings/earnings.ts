/** What the user has earned; sums are in yuan. */
export interface ProfitInfo {
  /** What can be withdrawn now. */
  WithdrawalRakeBack?: number
  DayBackAccount?: number
  MonthRakeBack?: number
  SumRakeBack?: number
}

export interface WithdrawInit {
  /** 1 pays to a bank card, 2 goes through a partner with whom the user has a contract. */
  WithdrawalPassageway: number
  ToMinpaySign?: boolean
  MinPayScontractUrl?: string
}

export interface Profit {
  SourceUserName: string
  RakebackMoney: number
  RakebackTime: string
  /** Comes with the settlement of its month and isn't credited yet. */
  IsSettlement: boolean
  RakebackTypeStr: string
}

interface Withdrawal {
  BackName: string
  WithdrawAmount: number
}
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

export const REFUSED = 3

/** Does the partner want a contract before the first withdrawal? */
export const hasToSign = ({ WithdrawalPassageway, ToMinpaySign }: WithdrawInit) =>
  WithdrawalPassageway === 2 && !!ToMinpaySign
