/**
 * Money is counted in whole cents, so that sums and comparisons are exact. Servers send and take yuan,
 * as numbers or texts.
 */
export const cents = (yuan: number | string | null | undefined) => Math.round(Number(yuan || 0) * 100)
export const yuan = (cents: number) => cents / 100

/** The plain text of an amount in yuan: 9.90 reads 9.9, 12.00 reads 12. */
export const priceText = (amount: number | string | null | undefined) => String(yuan(cents(amount)))
