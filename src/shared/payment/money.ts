/* Amounts are yuan. The server may send them as text. */

/** Returns a value as a number, and 0 for anything else. */
export function amountOf(value: unknown) {
  const amount = Number(value)
  return Number.isFinite(amount) ? amount : 0
}

/** Rounds half a cent up, also for 1.005, which JavaScript stores as slightly less. */
export const roundToCents = (value: unknown) => Math.round(Number((amountOf(value) * 100).toPrecision(15))) / 100

/** Returns an amount to pay, always with cents: "99.50". */
export const formatAmount = (value: unknown) => roundToCents(value).toFixed(2)

/** Returns a price, as short as possible: "199", "99.5". */
export const formatCourseGoodsPrice = (price: unknown) => String(roundToCents(price))

export const walletBalanceOf = ({ points, balance }: { points?: unknown; balance?: unknown }) => amountOf(points ?? balance)
