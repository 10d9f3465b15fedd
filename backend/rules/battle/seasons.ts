import type { PkHomepageData, PkSettlement, PkUserRecord } from '@/api/pk'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { today } from '../ledger'
import { sum } from '../sum'
import { battlesOf, dayOf, finishedBattlesOf, isQuick, scoreOf, seatOf, winnerOf, type Battle } from './records'

/* A season is a month: 202603 is the id of March 2026. All players begin it at the lowest rank. */

declare module '../../state' {
  interface Parent {
    /** The season that the app shows. After the end of the month, it stays the same until the app has fetched its result. */
    seasonId?: number
  }
}

/** The wins (`minMatchCount`) and the experience that each rank requires, from the season's quick battles. */
const RANKS = [
  { name: '闪耀青铜', minMatchCount: 0, minExp: 0 },
  { name: '勤奋黑铁', minMatchCount: 3, minExp: 1500 },
  { name: '坚韧白银', minMatchCount: 8, minExp: 4500 },
  { name: '超凡学神', minMatchCount: 16, minExp: 9000 },
  { name: '传奇学霸', minMatchCount: 30, minExp: 18000 },
  { name: '至尊学圣', minMatchCount: 50, minExp: 30000 },
  { name: '非凡王者', minMatchCount: 80, minExp: 50000 },
].map((rank, index) => ({ ...rank, id: index + 1, sort: index + 1 }))

const FREE_BATTLES_PER_DAY = 10

export const seasonOn = (day = today()) => Number(day.slice(0, 'YYYY-MM'.length).replace('-', ''))
const nameOf = (seasonId: number) => `${Math.floor(seasonId / 100)}年${seasonId % 100}月赛季`

const battlesInSeason = (parent: Parent, seasonId: number) =>
  finishedBattlesOf(parent).filter((battle) => seasonOn(dayOf(battle)) === seasonId)
const countWins = (battles: Battle[], { id }: Parent) => battles.filter((battle) => winnerOf(battle) === id).length
const sumRewards = (battles: Battle[], parent: Parent, what: 'exp' | 'coins') => sum(battles.map((battle) => seatOf(battle, parent)[what]))

/** Returns rank, experience and wins of a season. Only quick battles count. */
export function standingOf(parent: Parent, seasonId = seasonOn()) {
  const counted = battlesInSeason(parent, seasonId).filter(isQuick)
  const winCount = countWins(counted, parent)
  const exp = sumRewards(counted, parent, 'exp')
  return { sort: RANKS.filter(({ minMatchCount, minExp }) => minMatchCount <= winCount && minExp <= exp).length, exp, winCount }
}

/** Returns the season to show. A past season without battles has no result to fetch, so the current one replaces it at once. */
function updateSeason(parent: Parent) {
  if (!parent.seasonId || !battlesInSeason(parent, parent.seasonId).length) parent.seasonId = seasonOn()
  return parent.seasonId
}

export function homeOf(parent: Parent): PkHomepageData {
  const seasonId = updateSeason(parent)
  const fought = battlesInSeason(parent, seasonId)
  const usedToday = battlesOf(parent).filter((battle) => isQuick(battle) && dayOf(battle) === today() && !seatOf(battle, parent).excused)
  return {
    seasonId,
    seasonIdNow: seasonOn(),
    seasonName: nameOf(seasonId),
    pkCount: fought.length,
    pkWinCount: countWins(fought, parent),
    sort: standingOf(parent, seasonId).sort,
    freeCount: FREE_BATTLES_PER_DAY,
    useCount: Math.max(FREE_BATTLES_PER_DAY - usedToday.length, 0),
  }
}

/** Returns the result of a past season, and moves the parent on to the current one. All rewards were paid after each battle. */
export function settleSeason(parent: Parent, seasonId: number): PkSettlement {
  if (!(seasonId < seasonOn())) throw new Refusal('该赛季尚未结束')
  if (parent.seasonId === seasonId) parent.seasonId = seasonOn()
  const fought = battlesInSeason(parent, seasonId)
  return {
    sortNow: standingOf(parent, seasonId).sort,
    matchCount: fought.length,
    winCount: countWins(fought, parent),
    exp: sumRewards(fought, parent, 'exp'),
    integralNum: sumRewards(fought, parent, 'coins'),
    rankNameNew: RANKS[standingOf(parent).sort - 1]!.name,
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
  pkRankConfigs: RANKS,
  pkRooms: battlesInSeason(parent, seasonId).reverse().map(historyRow),
})
