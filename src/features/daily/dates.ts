import { twoDigits } from '@/shared/time/clock'

/** The local day, "2026-03-09". */
export const formatDate = (date: Date) => `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
export const todayDate = () => formatDate(new Date())
