type Outcome = 'win' | 'lose' | 'draw'

export const STAKE = 2
/** From this win in a row on, rewards are doubled. */
const STREAK = 5

/** `wins` are those in a row, this battle included. Who had no coins to stake wins none; a draw gives the stake back. */
export function rewardFor(outcome: Outcome, stake: number, wins: number) {
  if (outcome !== 'win') return { coins: outcome === 'draw' ? stake : 0, exp: 100 }
  const times = wins >= STREAK ? 2 : 1
  return { coins: 2 * stake * times, exp: 500 * times }
}
