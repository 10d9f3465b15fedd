import dayjs from 'dayjs'
import type { PkDailyRank } from '@/api/pk'
import { state, type Parent } from '../../state'
import { shareDone } from '../classmates'
import { sum } from '../sum'
import { contestantOf } from './battles'
import { dayOf, finishedBattlesOf, isQuick, scoreOf, seatOf } from './records'

declare module '../../state' {
  interface Parent {
    /** A made-up rival plays no battles: it has a rank, and a score for each day of the week. */
    rival?: { sort: number; scores: number[] }
  }
}

const LONGEST_RANKING = 50

/** Battles between classmates do not count. */
function scoreOn(parent: Parent, day: string) {
  const counted = finishedBattlesOf(parent).filter((battle) => isQuick(battle) && dayOf(battle) === day)
  const madeUp = parent.rival?.scores[dayjs(day).day()] ?? 0
  return sum(counted.map((battle) => scoreOf(seatOf(battle, parent)))) + Math.floor(madeUp * shareDone(parent, day))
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
  return { selfRank: ranked.find(({ userId }) => userId === viewer.id) ?? null, rankList: ranked.slice(0, LONGEST_RANKING) }
}
