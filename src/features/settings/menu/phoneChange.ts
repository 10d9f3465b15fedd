import dayjs from 'dayjs'

const DAY_MS = 24 * 60 * 60 * 1000
const DAYS_BETWEEN_CHANGES = 30

/** Not a number for a phone that was never changed, or whose time can't be read. */
const freeAt = (updatePhoneDate: unknown) => Date.parse(String(updatePhoneDate ?? '').replace(' ', 'T')) + DAYS_BETWEEN_CHANGES * DAY_MS

export const getPhoneChangeRemainDays = (updatePhoneDate: unknown, now: number) =>
  Math.max(0, Math.ceil((freeAt(updatePhoneDate) - now) / DAY_MS)) || 0

export const getPhoneChangeAvailableDate = (updatePhoneDate: unknown) => dayjs(freeAt(updatePhoneDate)).format('MM-DD')
