/*
 * Ranks learners by words learned in a period, and cities by the words of their learners. Both
 * boards first bring the classmates' simulated study up to date, since they sum the same daily
 * ledgers that it writes to. Totals are recomputed from state on each call and nothing is cached.
 * The viewer's own place comes from the full ranking, before the list is cut.
 */
import dayjs from 'dayjs'
import type { CityRankBoard, WordRankBoard } from '@/api/studyCentre'
import { cityPositions } from '../../content/cityPositions'
import { state, type Parent } from '../../state'
import { addDays, nameAndAvatarOf, today } from '../ledger'
import { medalOf } from '../medals'
import { simulateClassmateStudy } from './demo'

const MAX_LISTED = 50

/** A week begins on Monday. */
const firstDayOf = {
  day: today,
  // Counts the days back to Monday: Sunday (0) gives 6, Monday (1) gives 0, Wednesday (3) gives 2.
  week: () => addDays(today(), -((dayjs().day() + 6) % 7)),
  year: () => `${dayjs().year()}-01-01`,
}

/**
 * Days are compared as text, which matches their order in time only because they are all written
 * as YYYY-MM-DD.
 */
const wordsSince = ({ days }: Parent, firstDay = '') =>
  Object.entries(days).reduce((sum, [day, { newWords }]) => (day >= firstDay ? sum + newWords : sum), 0)

/** Returns the ranking by words learned in the period. Learners without any are left out; if the viewer is one, their `sort` is 0. */
export function wordBoard(period: keyof typeof firstDayOf, viewer: Parent): WordRankBoard {
  simulateClassmateStudy()
  const firstDay = firstDayOf[period]()
  const rowOf = (parent: Parent) => ({ ...nameAndAvatarOf(parent), lvName: medalOf(parent).name, num: wordsSince(parent, firstDay) })
  const ranked = state.parents
    .map((parent) => ({ parent, row: rowOf(parent) }))
    .filter(({ row }) => row.num > 0)
    .sort((one, other) => other.row.num - one.row.num)
  // A viewer in 60th place gets `sort` 60, though the list ends after 50 rows. The viewer is found
  // by identity, so it must be the object held in `state.parents`, not a copy.
  return {
    ...rowOf(viewer),
    sort: ranked.findIndex(({ parent }) => parent === viewer) + 1,
    wordNumStudyVOList: ranked.slice(0, MAX_LISTED).map(({ row }) => row),
  }
}

/** Returns the ranking of cities by all words that their learners have ever learned. */
export function cityBoard(viewer: Parent): CityRankBoard {
  simulateClassmateStudy()
  const totals = new Map<string, { regionName: string; totalWordCount: number }>()
  for (const parent of state.parents) {
    const { city, cityName = '' } = parent.profile
    if (city) totals.set(city, { regionName: cityName, totalWordCount: (totals.get(city)?.totalWordCount ?? 0) + wordsSince(parent) })
  }
  const ranked = [...totals]
    .filter(([, { totalWordCount }]) => totalWordCount > 0)
    .sort(([, one], [, other]) => other.totalWordCount - one.totalWordCount)
  // This is -1 if the viewer has no city or the city has no words yet; the total and `sort` then
  // both become 0.
  const ownIndex = ranked.findIndex(([city]) => city === viewer.profile.city)
  return {
    regionName: viewer.profile.cityName ?? '',
    totalWordCount: ranked[ownIndex]?.[1].totalWordCount ?? 0,
    sort: ownIndex + 1,
    wordStudyCityVOList: ranked
      .slice(0, MAX_LISTED)
      .map(([city, total], index) => ({ ...total, sort: index + 1, ...cityPositions.get(city) })),
  }
}
