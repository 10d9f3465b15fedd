import dayjs from 'dayjs'
import { state, type Parent } from '../../state'
import { getClassmates, shareDoneBy } from '../classmates'
import { addDays, addStudy, daysAgo, studyOn, today } from '../ledger'
import { takeRegion } from './bindings'

declare module '../../state' {
  interface State {
    /** The last day for which the classmates' study was simulated. Missing if there is no demo parent. */
    classmatesStudiedOn?: string
  }
}

/** Study is simulated for at most this many past days, even if the server was off for longer. */
const MAX_SIMULATED_DAYS = 21
/** All earlier study is stored on one day, which keeps the saved state small. */
const EARLIER_STUDY_DAYS_AGO = 150
const SECONDS_PER_WORD = 35

/** Binding type and code of the regions that classmates have bound. */
const BOUND_REGIONS = [
  [1, '110000'],
  [1, '440000'],
  [2, '310100'],
  [2, '330200'],
  [2, '510100'],
  [3, '110108'],
  [3, '330102'],
  [3, '330108'],
] as const

/** Returns how much a classmate studies, from 0 to 35. */
const activityOf = (index: number) => (index * 13 + 7) % 36

/** Adds the words that a classmate has learned on `day` since the last call. There is no study on one day in five. */
function addLearnedWords(parent: Parent, index: number, day: string) {
  const date = dayjs(day).date()
  if ((index + date) % 5 === 0) return
  const words = 4 + Math.floor(activityOf(index) * 0.8) + ((index * 7 + date * 11) % 19)
  const newWords = Math.floor(words * shareDoneBy(parent, day)) - studyOn(parent, day).newWords
  if (newWords > 0) addStudy(parent, { newWords, seconds: newWords * SECONDS_PER_WORD }, day)
}

/** Adds the classmates' study since the last call, so that their figures grow by the hour. */
export function simulateClassmateStudy() {
  const [last, now] = [state.classmatesStudiedOn, today()]
  if (last === undefined) return
  const missed = Array.from({ length: MAX_SIMULATED_DAYS }, (_, ago) => addDays(now, -ago)).filter((day) => day >= last)
  for (const [index, parent] of getClassmates().entries()) for (const day of missed) addLearnedWords(parent, index, day)
  state.classmatesStudiedOn = now
}

/** Fills the rankings with the classmates' study, once for all demo parents. */
export function demoRankings() {
  if (state.classmatesStudiedOn) return
  const people = getClassmates()
  state.classmatesStudiedOn = daysAgo(EARLIER_STUDY_DAYS_AGO)
  for (const [index, parent] of people.entries()) addStudy(parent, { newWords: activityOf(index) ** 2 * 5 }, state.classmatesStudiedOn)
  simulateClassmateStudy()
  for (const [index, [type, code]] of BOUND_REGIONS.entries()) takeRegion(people[index]!, type, code)
}
