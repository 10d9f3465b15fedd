import type { PkHomepageData, PkSettlement, PkUserRecord } from '@/api/pk'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { today } from '../ledger'
import { sum } from '../sum'
import { battlesOf, dayOf, finishedBattlesOf, isQuick, scoreOf, seatOf, winnerOf, type Battle } from './records'

/* A season is a month, and its id reads like one: 202603. Everybody begins it at the lowest rank. */

declare module '../../state' {
  interface Parent {
    /** The season that the battle home showed last; an earlier one waits to be settled. */
    seasonId?: number
  }
}

/** What each rank asks for: wins and experience of the season's quick battles. */
const LADDER = [
  { name: '闪耀青铜', minMatchCount: 0, minExp: 0 },
  { name: '勤奋黑铁', minMatchCount: 3, minExp: 1500 },
  { name: '坚韧白银', minMatchCount: 8, minExp: 4500 },
  { name: '超凡学神', minMatchCount: 16, minExp: 9000 },
  { name: '传奇学霸', minMatchCount: 30, minExp: 18000 },
  { name: '至尊学圣', minMatchCount: 50, minExp: 30000 },
  { name: '非凡王者', minMatchCount: 80, minExp: 50000 },
].map((rank, index) => ({ ...rank, id: index + 1, sort: index + 1 }))

const QUICK_BATTLES_A_DAY = 10

export const seasonOn = (day = today()) => Number(day.slice(0, 'YYYY-MM'.length).replace('-', ''))
const nameOf = (seasonId: number) => `${Math.floor(seasonId / 100)}年${seasonId % 100}月赛季`

const foughtIn = (parent: Parent, seasonId: number) => finishedBattlesOf(parent).filter((battle) => seasonOn(dayOf(battle)) === seasonId)
const winsAmong = (battles: Battle[], { id }: Parent) => battles.filter((battle) => winnerOf(battle) === id).length
const earnedIn = (battles: Battle[], parent: Parent, what: 'exp' | 'coins') => sum(battles.map((battle) => seatOf(battle, parent)[what]))

/** Battles between classmates do not count towards a rank. */
export function standingOf(parent: Parent, seasonId = seasonOn()) {
  const counted = foughtIn(parent, seasonId).filter(isQuick)
  const winCount = winsAmong(counted, parent)
  const exp = earnedIn(counted, parent, 'exp')
  return { sort: LADDER.filter(({ minMatchCount, minExp }) => minMatchCount <= winCount && minExp <= exp).length, exp, winCount }
}

/** A season without a battle has nothing to settle: the learner is simply in the new one. */
function seasonOf(parent: Parent) {
  if (!parent.seasonId || !foughtIn(parent, parent.seasonId).length) parent.seasonId = seasonOn()
  return parent.seasonId
}

export function homeOf(parent: Parent): PkHomepageData {
  const seasonId = seasonOf(parent)
  const fought = foughtIn(parent, seasonId)
  const taken = battlesOf(parent).filter((battle) => isQuick(battle) && dayOf(battle) === today() && !seatOf(battle, parent).excused)
  return {
    seasonId,
    seasonIdNow: seasonOn(),
    seasonName: nameOf(seasonId),
    pkCount: fought.length,
    pkWinCount: winsAmong(fought, parent),
    sort: standingOf(parent, seasonId).sort,
    freeCount: QUICK_BATTLES_A_DAY,
    useCount: Math.max(QUICK_BATTLES_A_DAY - taken.length, 0),
  }
}

/** Sums up a past season. Each battle was paid when it ended, so asking again changes nothing. */
export function settleSeason(parent: Parent, seasonId: number): PkSettlement {
  if (!(seasonId < seasonOn())) throw new Refusal('该赛季尚未结束')
  if (parent.seasonId === seasonId) parent.seasonId = seasonOn()
  const fought = foughtIn(parent, seasonId)
  return {
    sortNow: standingOf(parent, seasonId).sort,
    matchCount: fought.length,
    winCount: winsAmong(fought, parent),
    exp: earnedIn(fought, parent, 'exp'),
    integralNum: earnedIn(fought, parent, 'coins'),
    rankNameNew: LADDER[standingOf(parent).sort - 1]!.name,
  }
}

function historyRow(battle: Battle) {
  const [first, second] = battle.seats
  return {
    id: battle.roomNo,
    ...{ player1Id: first.id, player1Score: scoreOf(first), player1Icon: first.imagePath },
    ...{ player2Id: second.id, player2Score: scoreOf(second), player2Icon: second.imagePath },
    winnerId: winnerOf(battle),
  }
}

export const seasonRecordOf = (parent: Parent, seasonId: number): PkUserRecord => ({
  pkSeasonUserVO: standingOf(parent, seasonId),
  pkRankConfigs: LADDER,
  pkRooms: foughtIn(parent, seasonId).reverse().map(historyRow),
})
