type Outcome = 'win' | 'lose' | 'draw'

export const STAKE = 2
/** The number of wins in a row from which rewards are doubled. */
const WINS_TO_DOUBLE = 5

/** Returns the coins and experience of a player. `wins` counts the wins in a row, with this one. A draw gives the stake back. */
export function rewardFor(outcome: Outcome, stake: number, wins: number) {
  if (outcome !== 'win') return { coins: outcome === 'draw' ? stake : 0, exp: 100 }
  const factor = wins >= WINS_TO_DOUBLE ? 2 : 1
  return { coins: 2 * stake * factor, exp: 500 * factor }
}
