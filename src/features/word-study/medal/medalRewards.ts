const LADDER = [0, 10, 30, 100, 200, 500, 1000, 1500, 3000, 5000, 10000]

/** The coins of a medal between those of the medals before and after it. */
export function medalRewardLevels(reward: number): [number, number, number] {
  const index = LADDER.indexOf(reward)
  const [before, after] = [LADDER[index - 1], LADDER[index + 1]]
  return before !== undefined && after !== undefined ? [before, reward, after] : [Math.max(0, reward - 10), reward, reward + 10]
}
