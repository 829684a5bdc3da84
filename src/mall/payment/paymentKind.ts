/** What can be paid for, by the servers' numbers. A cinema order has none, and is a "movie". */
export const PaymentKind = {
  STORED_VALUE_CARD: 1,
  MEMBER_CARD: 2,
  PARTNER_LEVEL: 3,
  /** Goods of the mall, and set meals of shops nearby. */
  ORDER: 4,
  PHONE_TOP_UP: 5,
  FUEL_TOP_UP: 6,
  WATER: 7,
  ELECTRICITY: 8,
  GAS: 9,
  FLIGHT: 10,
  RIDE: 11,
  GIFT: 12,
} as const
