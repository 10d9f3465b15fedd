import { twoDigits } from '@/shared/time/clock'

/** Returns the date in local time, as "2026-03-09". */
export const formatDate = (date: Date) => `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
export const todayDate = () => formatDate(new Date())
