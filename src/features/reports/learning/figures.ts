export const sum = (counts: number[]) => counts.reduce((total, count) => total + count, 0)

/** Returns 0 if `whole` is 0. Multiplies first, as 29 / 100 * 100 is a little less than 29 and would be rounded down to 28. */
export const percentOf = (part: number, whole: number) => (whole ? (part * 100) / whole : 0)

/** Returns the percentage, rounded down. */
export const wholePercent = (part: number, whole: number) => Math.floor(percentOf(part, whole))

/** Returns a part of the server's answer without which the report can't be shown. Throws if it is missing. */
export function required<Value>(value: Value | null | undefined, name: string) {
  if (value === null || value === undefined) throw new Error(`the answer lacks ${name}`)
  return value
}
