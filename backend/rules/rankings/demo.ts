import dayjs from 'dayjs'
import { state, type Parent } from '../../state'
import { classmates, shareDone } from '../classmates'
import { addDays, addStudy, daysAgo, studyOn, today } from '../ledger'
import { takeRegion } from './bindings'

declare module '../../state' {
  interface State {
    /** The last day on which the classmates have studied; none while there is no demo. */
    classmatesStudiedOn?: string
  }
}

/** So many days are made up one by one, at first and after a long rest of the server. */
const RECENT_DAYS = 21
const LONG_AGO = 150
const SECONDS_PER_WORD = 35

/** Regions that are taken from the start, by the type of their binding. */
const TAKEN = [
  [1, '110000'],
  [1, '440000'],
  [2, '310100'],
  [2, '330200'],
  [2, '510100'],
  [3, '110108'],
  [3, '330102'],
  [3, '330108'],
] as const

/** From 0 to 35, another for each classmate. */
const zealOf = (index: number) => (index * 13 + 7) % 36

/** Everybody rests on one day in five, and has better and worse days. Adds what they have learned since somebody last looked. */
function study(parent: Parent, index: number, day: string) {
  const date = dayjs(day).date()
  if ((index + date) % 5 === 0) return
  const words = 4 + Math.floor(zealOf(index) * 0.8) + ((index * 7 + date * 11) % 19)
  const newWords = Math.floor(words * shareDone(parent, day)) - studyOn(parent, day).newWords
  if (newWords > 0) addStudy(parent, { newWords, seconds: newWords * SECONDS_PER_WORD }, day)
}

/** The classmates go on learning as the hours and days pass: what they have missed is written into their records. */
export function letClassmatesStudy() {
  const [last, now] = [state.classmatesStudiedOn, today()]
  if (last === undefined) return
  const missed = Array.from({ length: RECENT_DAYS }, (_, ago) => addDays(now, -ago)).filter((day) => day >= last)
  for (const [index, parent] of classmates().entries()) for (const day of missed) study(parent, index, day)
  state.classmatesStudiedOn = now
}

/** The boards are filled by the classmates, once for all demo parents. */
export function demoRankings() {
  if (state.classmatesStudiedOn) return
  const people = classmates()
  state.classmatesStudiedOn = daysAgo(LONG_AGO)
  // Their earlier months stand as one entry, which keeps the saved state small.
  for (const [index, parent] of people.entries()) addStudy(parent, { newWords: zealOf(index) ** 2 * 5 }, state.classmatesStudiedOn)
  letClassmatesStudy()
  for (const [index, [type, code]] of TAKEN.entries()) takeRegion(people[index]!, type, code)
}
