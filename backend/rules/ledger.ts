import dayjs from 'dayjs'
import { NAMELESS } from '@/shared/account/name'
import { addParentFields, type Parent } from '../state'

/*
 * What a parent's account has gathered: coins, days of study, and what was already done today. Days are
 * local ones, "YYYY-MM-DD".
 */

/** A day's study, as the home tab, the calendar and the posters show it. */
export interface StudyDay {
  seconds: number
  newWords: number
  sentences: number
  reviews: number
  readings: number
  /** What was finished, each `bookId:businessId:source:type`: coins come once a day. */
  done: string[]
}

interface Ledger {
  coins: number
  coinLog: { time: string; amount: number; reason: string }[]
  /** Coins that answers have brought, by day. */
  earned: Record<string, number>
  days: Record<string, StudyDay>
}

declare module '../state' {
  interface Parent extends Ledger {}
}

addParentFields<Ledger>(() => ({ coins: 0, coinLog: [], earned: {}, days: {} }))

export const DAY = 'YYYY-MM-DD'
export const today = () => dayjs().format(DAY)
export const addDays = (day: string, count: number) => dayjs(day).add(count, 'day').format(DAY)

export const daysAgo = (count: number) => addDays(today(), -count)

/** Between 17:00 and 21:00, and far from that of the day before. */
function eveningOf(day: string) {
  const seconds = (Number(day.replaceAll('-', '')) * 5477) % (4 * 3600)
  return dayjs(`${day} 17:00:00`).add(seconds, 'second')
}

/** The present time, as records give it. An earlier `day` is of a made-up past, and has a time of its own. */
export const timeOn = (day = today()) => `${day} ${(day < today() ? eveningOf(day) : dayjs()).format('HH:mm:ss')}`

export function grantCoins(parent: Parent, amount: number, reason: string, day = today()) {
  if (!amount) return
  parent.coins += amount
  parent.coinLog.push({ time: timeOn(day), amount, reason })
}

const MOST_EARNED_A_DAY = 500

/** Coins for answers, which have a limit for the day. Tells how many were granted. */
export function earnCoins(parent: Parent, amount: number, reason: string, day = today()) {
  const before = parent.earned[day] ?? 0
  const granted = Math.min(amount, MOST_EARNED_A_DAY - before)
  parent.earned[day] = before + granted
  grantCoins(parent, granted, reason, day)
  return granted
}

const emptyDay = (): StudyDay => ({ seconds: 0, newWords: 0, sentences: 0, reviews: 0, readings: 0, done: [] })

/** The figures of a day, for reading. */
export const studyOn = (parent: Parent, day = today()): StudyDay => parent.days[day] ?? emptyDay()

const LONGEST_STUDY = 4 * 3600

/** Adds a finished study to the day's figures. */
export function addStudy(parent: Parent, { seconds, ...counts }: Partial<Omit<StudyDay, 'done'>>, on = today()) {
  const day = (parent.days[on] ??= emptyDay())
  // The phone counts the seconds; whatever it says, a study takes some time between none and hours.
  day.seconds += Math.min(Math.max(Math.round(Number(seconds) || 0), 0), LONGEST_STUDY)
  for (const [name, count] of Object.entries(counts)) day[name as keyof typeof counts] += count
}

export const minutesOf = ({ seconds }: Pick<StudyDay, 'seconds'>) => Math.round(seconds / 60)

const hasStudy = ({ seconds, newWords, sentences, reviews, readings }: StudyDay) => seconds + newWords + sentences + reviews + readings > 0

/** Days with a study, oldest first. */
export const studyDays = ({ days }: Parent) =>
  Object.keys(days)
    .filter((day) => hasStudy(days[day]!))
    .sort()

export function totalOf({ days }: Parent, figure: Exclude<keyof StudyDay, 'done'>) {
  return Object.values(days).reduce((sum, day) => sum + day[figure], 0)
}

/** The month grid also shows the days next to the month, up to a week on each side. */
export function calendarRange(year: number, month: number) {
  const firstOf = (count: number) => `${year + Math.floor(count / 12)}-${String((count % 12) + 1).padStart(2, '0')}-01`
  return { from: addDays(firstOf(month - 1), -6), until: addDays(firstOf(month), 5) }
}

/** Who learns, as results and posters name them. */
export const learnerOf = ({ profile }: Parent) => ({ userName: profile.name || profile.nickname || NAMELESS, imagePath: profile.imagePath })

/** How many days in a row lead up to `now`; a day that has only begun does not break the run. */
export function runOfDays(days: string[], now: string) {
  const known = new Set(days)
  let last = known.has(now) ? now : addDays(now, -1)
  let run = 0
  for (; known.has(last); last = addDays(last, -1)) run++
  return run
}

/** What brings coins once a day. Ids of groups, units and articles are unique over all books. */
interface DoneItem {
  bookId: number
  businessId: number
  source: number
  type?: number
}

const keyOf = ({ businessId, source, type }: Omit<DoneItem, 'bookId'>) => `:${businessId}:${source}:${type ?? ''}`

export const doneToday = (parent: Parent, item: Omit<DoneItem, 'bookId'>, day = today()) =>
  studyOn(parent, day).done.filter((done) => done.endsWith(keyOf(item)))

export function markDone(parent: Parent, item: DoneItem, day = today()) {
  if (!doneToday(parent, item, day).length) (parent.days[day] ??= emptyDay()).done.push(`${item.bookId}${keyOf(item)}`)
}
