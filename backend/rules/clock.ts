import dayjs from 'dayjs'

/* Times as records hold them, "YYYY-MM-DD HH:mm:ss". */

/** How long the simulated review of a refund or a withdrawal takes. */
const REVIEW_SECONDS = 5

export const timeAfter = (time: string, count: number, unit: 'second' | 'minute' | 'day') =>
  dayjs(time).add(count, unit).format('YYYY-MM-DD HH:mm:ss')

/** Returns when the review that begins at `time` is finished. */
export const reviewTimeOf = (time: string) => timeAfter(time, REVIEW_SECONDS, 'second')

export const hasPassed = (time: string) => !dayjs().isBefore(time)
