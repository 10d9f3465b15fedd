import dayjs from 'dayjs'

const DAY_MS = 24 * 60 * 60 * 1000
const DAYS_BETWEEN_CHANGES = 30

/** Returns when the phone may be changed again. NaN if it was never changed, or if the date is invalid. */
const nextChangeAt = (updatePhoneDate: unknown) =>
  Date.parse(String(updatePhoneDate ?? '').replace(' ', 'T')) + DAYS_BETWEEN_CHANGES * DAY_MS

export const getPhoneChangeRemainDays = (updatePhoneDate: unknown, now: number) =>
  Math.max(0, Math.ceil((nextChangeAt(updatePhoneDate) - now) / DAY_MS)) || 0

export const getPhoneChangeAvailableDate = (updatePhoneDate: unknown) => dayjs(nextChangeAt(updatePhoneDate)).format('MM-DD')
