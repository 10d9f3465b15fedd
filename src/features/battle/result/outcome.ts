import type { PkBattleDetail, PkBattlePlayer } from '@/api/pk'
import { NAMELESS } from '@/shared/account/name'

export type Outcome = 'win' | 'lose' | 'draw'
export type Detail = Partial<PkBattleDetail>

/** Who looks at the result: the player after the battle, or anybody who has opened the card that the user `shareUser` shared. */
export type Viewer = { shared: false; userId?: number } | { shared: true; shareUser?: string }

export interface Side {
  player?: PkBattlePlayer
  name: string
  score: number
  /** For each question, whether the player answered it correctly. */
  wasCorrect: boolean[]
}

/**
 * Compares the total scores from the view of the user or, without `userId`, of the first player. For a user who did not play it is a
 * draw.
 */
function getBattleResult({ player1, player2, player1TotalScore, player2TotalScore }: Detail, userId?: number): Outcome {
  const isFirst = !userId || userId === player1?.userId
  const lead = (player1TotalScore ?? 0) - (player2TotalScore ?? 0)
  if (!lead || (!isFirst && userId !== player2?.userId)) return 'draw'
  return lead > 0 === isFirst ? 'win' : 'lose'
}

export function bannerOf(detail: Detail, viewer: Viewer): Outcome {
  if (!viewer.shared) return getBattleResult(detail, viewer.userId)
  if (!viewer.shareUser) return getBattleResult(detail)
  if (detail.winnerId === null || detail.winnerId === undefined) return 'draw'
  return String(detail.winnerId) === viewer.shareUser ? 'win' : 'lose'
}

function sideOf(detail: Detail, seat: 1 | 2): Side {
  const player = detail[`player${seat}`]
  return {
    player,
    name: player ? player.playerName || NAMELESS : '',
    score: detail[`player${seat}TotalScore`] ?? 0,
    wasCorrect: (detail.questionRecordList ?? []).map((question) => !!player && question[`player${seat}Score`] > 0),
  }
}

/** Puts the viewer on the left. A shared result has the second player on the left. */
export function sidesOf(detail: Detail, viewer: Viewer) {
  const isPlayer1 = !viewer.shared && !!detail.player1 && detail.player1.userId === viewer.userId
  const left = sideOf(detail, isPlayer1 ? 1 : 2)
  return { left: viewer.shared ? left : { ...left, name: '我' }, right: sideOf(detail, isPlayer1 ? 2 : 1) }
}

export function rewardLine({ integral, exp }: Partial<PkBattlePlayer> = {}) {
  if (integral === null || integral === undefined) return ''
  return integral ? `恭喜您获得${integral}学币和${exp ?? 0}经验值` : `获得${exp ?? 0}经验值`
}
