/* Amounts are yuan. The server may send them as text. */

/** What is no number counts as 0. */
export function amountOf(value: unknown) {
  const amount = Number(value)
  return Number.isFinite(amount) ? amount : 0
}

/** Halves go up, also those that a binary fraction holds as a little less (1.005). */
export const roundToCents = (value: unknown) => Math.round(Number((amountOf(value) * 100).toPrecision(15))) / 100

/** A sum to pay: "99.50". */
export const formatAmount = (value: unknown) => roundToCents(value).toFixed(2)

/** A price tag: "199", "99.5". */
export const formatCourseGoodsPrice = (price: unknown) => String(roundToCents(price))

export const walletBalanceOf = ({ points, balance }: { points?: unknown; balance?: unknown }) => amountOf(points ?? balance)
