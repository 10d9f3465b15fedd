export const sum = (counts: number[]) => counts.reduce((total, count) => total + count, 0)

/** 0 of nothing. Multiplied first: 29 / 100 * 100 is a little less than 29. */
export const percentOf = (part: number, whole: number) => (whole ? (part * 100) / whole : 0)

/** Rounded down. */
export const wholePercent = (part: number, whole: number) => Math.floor(percentOf(part, whole))

/** A list or record of an answer without which there is no report. */
export function required<Value>(value: Value | null | undefined, name: string) {
  if (value === null || value === undefined) throw new Error(`the answer lacks ${name}`)
  return value
}
