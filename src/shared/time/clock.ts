export const twoDigits = (count: number) => String(count).padStart(2, '0')

/** Hours, minutes or seconds as a clock shows them: 2 and 5 are "02:05". */
export const clockText = (...counts: number[]) => counts.map((count) => twoDigits(Math.floor(count))).join(':')
