import dayjs from 'dayjs'
import { groupsOf } from '../../content'
import type { Parent } from '../../state'
import { classmates } from '../classmates'
import { DAY, daysAgo } from '../ledger'
import { bookOf } from '../progress'
import { contestantOf, finishBattle, newRoomNo, QUICK, startBattle } from './battles'
import { battleIn } from './records'
import { seasonOn } from './seasons'

const QUESTIONS = 10

/** Battles won (W) and lost (L): by the day of last month, and by the days before today. */
const LAST_SEASON = { 3: 'WL', 6: 'WW', 10: 'LWW', 14: 'WL', 19: 'WWL', 24: 'WL' }
const LATELY = [
  [4, 'LW'],
  [3, 'W'],
  [1, 'WLW'],
  [0, 'LW'],
] as const

/** Some play much and have come far, some rest on a day of the week or two. */
function rivals() {
  return classmates().map((parent, index) => {
    const zeal = (index * 17) % 36
    const scores = Array.from({ length: 7 }, (_, day) => ((index + day) % 3 ? 60 + zeal * 14 + ((index * 31 + day * 57) % 170) : 0))
    parent.rival ??= { sort: 1 + Math.floor(zeal / 5.5), scores }
    // In the demo's battles they only lend their faces: their own accounts stay as they are.
    return { ...contestantOf(parent), id: -parent.id, sort: parent.rival.sort }
  })
}

/** Ten answers, so many of them wrong. */
const pointsWith = (wrong: number, seed: number) =>
  Array.from({ length: QUESTIONS }, (_, index) => ((index * 3 + seed) % QUESTIONS < wrong ? 0 : 10 - ((index + seed) % 3)))

/** Last month's season waits to be settled, and the last few days had their battles, too. */
export function demoBattles(parent: Parent) {
  const opponents = rivals()
  const words = [...new Set(groupsOf(bookOf(parent.bookId)).flatMap((group) => group.words.map(({ id }) => id)))]
  const lastMonth = dayjs().subtract(1, 'month')
  const days = [
    ...Object.entries(LAST_SEASON).map(([date, outcomes]) => ({ day: lastMonth.date(Number(date)).format(DAY), outcomes })),
    ...LATELY.map(([ago, outcomes]) => ({ day: daysAgo(ago), outcomes })),
  ]
  const battles = days.flatMap(({ day, outcomes }) => [...outcomes].map((outcome) => ({ day, won: outcome === 'W' })))

  for (const [seed, { day, won }] of battles.entries()) {
    const roomNo = newRoomNo()
    const first = (seed * 7) % (words.length - QUESTIONS)
    const opponent = opponents[(seed * 11) % opponents.length]!
    startBattle({ roomNo, type: QUICK, players: [contestantOf(parent), opponent], wordIds: words.slice(first, first + QUESTIONS) }, day)
    const [own, other] = won ? [seed % 2, 2 + (seed % 3)] : [2, seed % 2]
    finishBattle(battleIn(roomNo)!, ({ id }) => (id === parent.id ? pointsWith(own, seed) : pointsWith(other, seed + 4)))
  }
  parent.seasonId = seasonOn(lastMonth.format(DAY))
}
