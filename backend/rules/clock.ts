import dayjs from 'dayjs'

/* Times as records give them. */

const SECONDS_TO_REVIEW = 5

export const timeAfter = (time: string, count: number, unit: 'second' | 'minute' | 'day') =>
  dayjs(time).add(count, unit).format('YYYY-MM-DD HH:mm:ss')

/** When what was sent at `time` has been looked at. */
export const reviewTimeOf = (time: string) => timeAfter(time, SECONDS_TO_REVIEW, 'second')

export const hasCome = (time: string) => !dayjs().isBefore(time)
