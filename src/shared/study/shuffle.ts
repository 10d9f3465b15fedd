/** Returns the items in a random order. Each order is equally likely (Fisher-Yates). */
export function shuffle<T>(items: readonly T[], random = Math.random) {
  const shuffled = [...items]
  for (let index = shuffled.length - 1; index > 0; index--) {
    const other = Math.floor(random() * (index + 1))
    ;[shuffled[index], shuffled[other]] = [shuffled[other]!, shuffled[index]!]
  }
  return shuffled
}
