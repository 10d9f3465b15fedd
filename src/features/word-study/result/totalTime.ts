const twoDigits = (count: number) => String(count).padStart(2, '0')

/** Minutes and seconds, "02:05"; from an hour up whole minutes. */
export function formatTotalTime(seconds: number) {
  const minutes = Math.floor(seconds / 60)
  return seconds < 3600 ? `${twoDigits(minutes)}:${twoDigits(seconds % 60)}` : `${minutes}分钟`
}
