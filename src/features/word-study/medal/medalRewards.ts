/** The coins for each medal, from the first level to the last. */
const MEDAL_REWARDS = [0, 10, 30, 100, 200, 500, 1000, 1500, 3000, 5000, 10000]

/** Returns the coins for the previous medal, this one and the next. For an unknown reward, the others are 10 coins less and more. */
export function medalRewardLevels(reward: number): [number, number, number] {
  const index = MEDAL_REWARDS.indexOf(reward)
  const [before, after] = [MEDAL_REWARDS[index - 1], MEDAL_REWARDS[index + 1]]
  return before !== undefined && after !== undefined ? [before, reward, after] : [Math.max(0, reward - 10), reward, reward + 10]
}
