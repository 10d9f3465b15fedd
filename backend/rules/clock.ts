import dayjs from 'dayjs'

/* Times as records hold them, "YYYY-MM-DD HH:mm:ss". */

const REVIEW_SECONDS = 5

export const timeAfter = (time: string, count: number, unit: 'second' | 'minute' | 'day') =>
  dayjs(time).add(count, unit).format('YYYY-MM-DD HH:mm:ss')

/** Returns the time from which a request that was sent at `time` counts as reviewed. */
export const reviewTimeOf = (time: string) => timeAfter(time, REVIEW_SECONDS, 'second')

export const hasPassed = (time: string) => !dayjs().isBefore(time)
