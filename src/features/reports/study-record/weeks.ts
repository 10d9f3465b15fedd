/*
 * Calculates the Monday, the days, the request period and the label of a week that runs from
 * Monday to Sunday.
 */
import dayjs, { type Dayjs } from 'dayjs'

/**
 * `day()` is 0 on Sunday, so the formula gives the days since Monday: 0 on Monday, 6 on Sunday.
 */
export const getWeekStartMonday = (day = dayjs()) => day.startOf('day').subtract((day.day() + 6) % 7, 'day')

const formatYMD = (day: Dayjs) => day.format('YYYY-MM-DD')

export const daysOfWeek = (monday: Dayjs) => [0, 1, 2, 3, 4, 5, 6].map((index) => formatYMD(monday.add(index, 'day')))

export const periodOf = (monday: Dayjs) => ({ startDate: formatYMD(monday), endDate: formatYMD(monday.add(6, 'day')) })

export const labelOf = (monday: Dayjs) => `${monday.format('MM-DD')}~${monday.add(6, 'day').format('MM-DD')}`
