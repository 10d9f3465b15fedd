export const twoDigits = (count: number) => String(count).padStart(2, '0')

/** Formats minutes and seconds, or hours, minutes and seconds: `formatClock(2, 5)` returns "02:05". Fractions are cut off. */
export const formatClock = (...counts: number[]) => counts.map((count) => twoDigits(Math.floor(count))).join(':')
