/** The same things in a random order, each order equally likely. */
export function shuffle<T>(items: readonly T[], random = Math.random) {
  const mixed = [...items]
  for (let index = mixed.length - 1; index > 0; index--) {
    const other = Math.floor(random() * (index + 1))
    ;[mixed[index], mixed[other]] = [mixed[other]!, mixed[index]!]
  }
  return mixed
}
