import dayjs from 'dayjs'
import type { PkDailyRank } from '@/api/pk'
import { state, type Parent } from '../../state'
import { shareDoneBy } from '../classmates'
import { sum } from '../sum'
import { contestantOf } from './battles'
import { dayOf, finishedBattlesOf, isQuick, scoreOf, seatOf } from './records'

declare module '../../state' {
  interface Parent {
    /** Only for simulated classmates, who play no battles: a made-up rank, and a score for each day of the week. */
    rival?: { sort: number; scores: number[] }
  }
}

const MAX_LISTED = 50

/** Returns the points of a day's quick battles. Simulated classmates have a made-up score. */
function scoreOn(parent: Parent, day: string) {
  const counted = finishedBattlesOf(parent).filter((battle) => isQuick(battle) && dayOf(battle) === day)
  const madeUp = parent.rival?.scores[dayjs(day).day()] ?? 0
  return sum(counted.map((battle) => scoreOf(seatOf(battle, parent)))) + Math.floor(madeUp * shareDoneBy(parent, day))
}

function entryOf(parent: Parent, totalScore: number, rankNum: number) {
  const { id, name, imagePath, sort } = contestantOf(parent)
  const phoneHide = `${parent.phone.slice(0, 3)}****${parent.phone.slice(-4)}`
  return { userId: id, rankNum, name, imagePath, sort: parent.rival?.sort ?? sort, phoneHide, totalScore }
}

export function rankingOn(day: string, viewer: Parent): PkDailyRank {
  const ranked = state.parents
    .map((parent) => ({ parent, score: scoreOn(parent, day) }))
    .filter(({ score }) => score > 0)
    .sort((one, other) => other.score - one.score)
    .map(({ parent, score }, index) => entryOf(parent, score, index + 1))
  return { selfRank: ranked.find(({ userId }) => userId === viewer.id) ?? null, rankList: ranked.slice(0, MAX_LISTED) }
}
