import dayjs from 'dayjs'
import type { CityRankBoard, WordRankBoard } from '@/api/studyCentre'
import { cityPositions } from '../../content/cityPositions'
import { state, type Parent } from '../../state'
import { addDays, learnerOf, today } from '../ledger'
import { medalOf } from '../medals'
import { letClassmatesStudy } from './demo'

const LONGEST_BOARD = 50

/** The day on which a period began. A week begins on Monday. */
const FIRST_DAY = {
  day: today,
  week: () => addDays(today(), -((dayjs().day() + 6) % 7)),
  year: () => `${dayjs().year()}-01-01`,
}

const wordsSince = ({ days }: Parent, firstDay = '') =>
  Object.entries(days).reduce((sum, [day, { newWords }]) => (day >= firstDay ? sum + newWords : sum), 0)

/** Who has learned no word in the period has no place. Of two with as many words, the older account comes first. */
export function wordBoard(period: keyof typeof FIRST_DAY, viewer: Parent): WordRankBoard {
  letClassmatesStudy()
  const firstDay = FIRST_DAY[period]()
  const rowOf = (parent: Parent) => ({ ...learnerOf(parent), lvName: medalOf(parent).name, num: wordsSince(parent, firstDay) })
  const ranked = state.parents
    .map((parent) => ({ parent, row: rowOf(parent) }))
    .filter(({ row }) => row.num > 0)
    .sort((one, other) => other.row.num - one.row.num)
  return {
    ...rowOf(viewer),
    sort: ranked.findIndex(({ parent }) => parent === viewer) + 1,
    wordNumStudyVOList: ranked.slice(0, LONGEST_BOARD).map(({ row }) => row),
  }
}

/** All the words ever learned, by the city that the profiles name. */
export function cityBoard(viewer: Parent): CityRankBoard {
  letClassmatesStudy()
  const totals = new Map<string, { regionName: string; totalWordCount: number }>()
  for (const parent of state.parents) {
    const { city, cityName = '' } = parent.profile
    if (city) totals.set(city, { regionName: cityName, totalWordCount: (totals.get(city)?.totalWordCount ?? 0) + wordsSince(parent) })
  }
  const ranked = [...totals]
    .filter(([, { totalWordCount }]) => totalWordCount > 0)
    .sort(([, one], [, other]) => other.totalWordCount - one.totalWordCount)
  const place = ranked.findIndex(([city]) => city === viewer.profile.city)
  return {
    regionName: viewer.profile.cityName ?? '',
    totalWordCount: ranked[place]?.[1].totalWordCount ?? 0,
    sort: place + 1,
    wordStudyCityVOList: ranked
      .slice(0, LONGEST_BOARD)
      .map(([city, total], index) => ({ ...total, sort: index + 1, ...cityPositions.get(city) })),
  }
}
