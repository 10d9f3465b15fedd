import type { PkRankConfig, PkRoomRecord, PkSeasonUser } from '@/api/pk'

/** How far the experience has come towards a rank. A little of it is already to be seen. */
export function getProgressPercent(exp = 0, minExp = 0) {
  if (!minExp) return 100
  return exp > 0 ? Math.round(Math.min(Math.max((exp / minExp) * 100, 2), 100)) : 0
}

/** The rank after `rank`; the highest is its own. */
const getTargetRank = (rank: PkRankConfig, ladder: PkRankConfig[]) => ladder.find(({ sort }) => sort === rank.sort + 1) ?? rank

/** What is still needed: on the own rank for the next one, on a higher rank for itself. */
export function getDisplayText(rank: PkRankConfig, ladder: PkRankConfig[], { sort, exp = 0, winCount = 0 }: PkSeasonUser) {
  const needs = ({ minMatchCount = 0, minExp = 0 }: Partial<PkRankConfig>) =>
    `需赢${Math.max(minMatchCount - winCount, 0)}局和${Math.max(minExp - exp, 0)}经验值`
  if (rank.sort < sort) return ''
  return rank.sort === sort ? `距离下一段位${needs(getTargetRank(rank, ladder))}` : `${needs(rank)}解锁`
}

/** The user's side first; of a battle between others, the first player's. */
export function sidesOf(room: PkRoomRecord, userId?: number) {
  const seats = room.player1Id !== userId && room.player2Id === userId ? ([2, 1] as const) : ([1, 2] as const)
  return seats.map((seat) => ({ seat, score: room[`player${seat}Score`], icon: room[`player${seat}Icon`] }))
}

export function outcomeOf({ winnerId }: PkRoomRecord, userId?: number) {
  if (!winnerId) return 'draw'
  return winnerId === userId ? 'win' : 'lose'
}
