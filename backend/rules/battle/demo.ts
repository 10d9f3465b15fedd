import dayjs from 'dayjs'
import { groupsOf } from '../../content'
import type { Parent } from '../../state'
import { getClassmates } from '../classmates'
import { DAY, daysAgo } from '../ledger'
import { bookOf } from '../progress'
import { contestantOf, finishBattle, newRoomNo, QUESTION_COUNT, QUICK, startBattle } from './battles'
import { battleIn } from './records'
import { seasonOn } from './seasons'

/** Battles won (W) and lost (L), by day of last month. */
const LAST_SEASON = { 3: 'WL', 6: 'WW', 10: 'LWW', 14: 'WL', 19: 'WWL', 24: 'WL' }
/** How many days ago there were battles, and their outcomes. */
const RECENT_BATTLES = [
  [4, 'LW'],
  [3, 'W'],
  [1, 'WLW'],
  [0, 'LW'],
] as const

/** Gives each classmate a made-up rank and scores, and returns all as opponents for the demo's battles. */
function prepareRivals() {
  return getClassmates().map((parent, index) => {
    const activity = (index * 17) % 36
    const scores = Array.from({ length: 7 }, (_, day) => ((index + day) % 3 ? 60 + activity * 14 + ((index * 31 + day * 57) % 170) : 0))
    parent.rival ??= { sort: 1 + Math.floor(activity / 5.5), scores }
    // No account has a negative id, so these battles change neither coins nor records of the classmates.
    return { ...contestantOf(parent), id: -parent.id, sort: parent.rival.sort }
  })
}

/** Returns the points of ten answers, `wrong` of them wrong. `seed` varies which ones. */
const pointsWith = (wrong: number, seed: number) =>
  Array.from({ length: QUESTION_COUNT }, (_, index) => ((index * 3 + seed) % QUESTION_COUNT < wrong ? 0 : 10 - ((index + seed) % 3)))

/** Adds battles of the last few days, and of last month: the app then begins with the result of last month's season. */
export function demoBattles(parent: Parent) {
  const opponents = prepareRivals()
  const words = [...new Set(groupsOf(bookOf(parent.bookId)).flatMap((group) => group.words.map(({ id }) => id)))]
  const lastMonth = dayjs().subtract(1, 'month')
  const days = [
    ...Object.entries(LAST_SEASON).map(([date, outcomes]) => ({ day: lastMonth.date(Number(date)).format(DAY), outcomes })),
    ...RECENT_BATTLES.map(([ago, outcomes]) => ({ day: daysAgo(ago), outcomes })),
  ]
  const battles = days.flatMap(({ day, outcomes }) => [...outcomes].map((outcome) => ({ day, won: outcome === 'W' })))

  for (const [seed, { day, won }] of battles.entries()) {
    const roomNo = newRoomNo()
    const first = (seed * 7) % (words.length - QUESTION_COUNT)
    const opponent = opponents[(seed * 11) % opponents.length]!
    startBattle(
      { roomNo, type: QUICK, players: [contestantOf(parent), opponent], wordIds: words.slice(first, first + QUESTION_COUNT) },
      day,
    )
    const [ownMistakes, otherMistakes] = won ? [seed % 2, 2 + (seed % 3)] : [2, seed % 2]
    finishBattle(battleIn(roomNo)!, ({ id }) => (id === parent.id ? pointsWith(ownMistakes, seed) : pointsWith(otherMistakes, seed + 4)))
  }
  parent.seasonId = seasonOn(lastMonth.format(DAY))
}
