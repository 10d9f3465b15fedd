import type { PkRankConfig, PkRoomRecord, PkSeasonUser } from '@/api/pk'

/** Returns the progress towards a rank, in per cent. Any experience gives at least 2, so that the bar shows it. */
export function getProgressPercent(exp = 0, minExp = 0) {
  if (!minExp) return 100
  return exp > 0 ? Math.round(Math.min(Math.max((exp / minExp) * 100, 2), 100)) : 0
}

/** Returns the rank after `rank`, or `rank` itself if it is the highest. */
const getTargetRank = (rank: PkRankConfig, ladder: PkRankConfig[]) => ladder.find(({ sort }) => sort === rank.sort + 1) ?? rank

/** Returns the text on a rank's card: for the player's own rank what the next one needs, for a higher rank what that rank needs. */
export function getDisplayText(rank: PkRankConfig, ladder: PkRankConfig[], { sort, exp = 0, winCount = 0 }: PkSeasonUser) {
  const needs = ({ minMatchCount = 0, minExp = 0 }: Partial<PkRankConfig>) =>
    `需赢${Math.max(minMatchCount - winCount, 0)}局和${Math.max(minExp - exp, 0)}经验值`
  if (rank.sort < sort) return ''
  return rank.sort === sort ? `距离下一段位${needs(getTargetRank(rank, ladder))}` : `${needs(rank)}解锁`
}

/** Returns both players' scores, the user's first. If the user did not play, the order stays. */
export function sidesOf(room: PkRoomRecord, userId?: number) {
  const seats = room.player1Id !== userId && room.player2Id === userId ? ([2, 1] as const) : ([1, 2] as const)
  return seats.map((seat) => ({ seat, score: room[`player${seat}Score`], icon: room[`player${seat}Icon`] }))
}

export function outcomeOf({ winnerId }: PkRoomRecord, userId?: number) {
  if (!winnerId) return 'draw'
  return winnerId === userId ? 'win' : 'lose'
}
