import dayjs from 'dayjs'
import { NAMELESS } from '@/shared/account/name'
import { addParentFields, type Parent } from '../state'

/* A parent's coins, and the study of each day. Days are local ones, "YYYY-MM-DD". */

export interface StudyDay {
  seconds: number
  newWords: number
  sentences: number
  reviews: number
  readings: number
  /** Finished items, which bring coins once a day: `bookId:businessId:source:type`. */
  done: string[]
}

interface Ledger {
  coins: number
  coinLog: { time: string; amount: number; reason: string }[]
  /** Coins earned by answers, by day. There is a limit for each day. */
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

/** Returns a time between 17:00 and 21:00, always the same for a day. */
function madeUpTimeOn(day: string) {
  const seconds = (Number(day.replaceAll('-', '')) * 5477) % (4 * 3600)
  return dayjs(`${day} 17:00:00`).add(seconds, 'second')
}

/** Returns `day` with the present time. An earlier day, which only demo data has, gets a made-up time. */
export const timeOn = (day = today()) => `${day} ${(day < today() ? madeUpTimeOn(day) : dayjs()).format('HH:mm:ss')}`

export function grantCoins(parent: Parent, amount: number, reason: string, day = today()) {
  if (!amount) return
  parent.coins += amount
  parent.coinLog.push({ time: timeOn(day), amount, reason })
}

const MAX_EARNED_PER_DAY = 500

/** Grants coins for answers, up to the limit of the day. Returns how many were granted. */
export function earnCoins(parent: Parent, amount: number, reason: string, day = today()) {
  const before = parent.earned[day] ?? 0
  const granted = Math.min(amount, MAX_EARNED_PER_DAY - before)
  parent.earned[day] = before + granted
  grantCoins(parent, granted, reason, day)
  return granted
}

const emptyDay = (): StudyDay => ({ seconds: 0, newWords: 0, sentences: 0, reviews: 0, readings: 0, done: [] })

/** Returns the figures of a day. Change them by `addStudy` only: for a day without study, this object isn't stored. */
export const studyOn = (parent: Parent, day = today()): StudyDay => parent.days[day] ?? emptyDay()

const MAX_STUDY_SECONDS = 4 * 3600

/** Adds a finished study to the day's figures. */
export function addStudy(parent: Parent, { seconds, ...counts }: Partial<Omit<StudyDay, 'done'>>, day = today()) {
  const figures = (parent.days[day] ??= emptyDay())
  // The phone measures the seconds, and may send a wrong number.
  figures.seconds += Math.min(Math.max(Math.round(Number(seconds) || 0), 0), MAX_STUDY_SECONDS)
  for (const [name, count] of Object.entries(counts)) figures[name as keyof typeof counts] += count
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

/** Returns the first and the last day that a month's calendar can show: its weeks may include days of the months beside it. */
export function calendarRange(year: number, month: number) {
  const firstOf = (count: number) => `${year + Math.floor(count / 12)}-${String((count % 12) + 1).padStart(2, '0')}-01`
  return { from: addDays(firstOf(month - 1), -6), until: addDays(firstOf(month), 5) }
}

export const nameAndAvatarOf = ({ profile }: Parent) => ({
  userName: profile.name || profile.nickname || NAMELESS,
  imagePath: profile.imagePath,
})

/** Counts the days in a row up to `currentDay`. That day may still be missing, as it isn't over. */
export function streakOf(days: string[], currentDay: string) {
  const known = new Set(days)
  let day = known.has(currentDay) ? currentDay : addDays(currentDay, -1)
  let length = 0
  for (; known.has(day); day = addDays(day, -1)) length++
  return length
}

/** An item that brings coins once a day, such as a level's dictation. `businessId` is the id of the level, article or review. */
interface DoneItem {
  bookId: number
  businessId: number
  source: number
  type?: number
}

/** Without the book, as no two books share a `businessId`. */
const keyOf = ({ businessId, source, type }: Omit<DoneItem, 'bookId'>) => `:${businessId}:${source}:${type ?? ''}`

/** Returns a list with the stored entry of an item; an empty list if the item wasn't finished on `day`. */
export const findDone = (parent: Parent, item: Omit<DoneItem, 'bookId'>, day = today()) =>
  studyOn(parent, day).done.filter((done) => done.endsWith(keyOf(item)))

export function markDone(parent: Parent, item: DoneItem, day = today()) {
  if (!findDone(parent, item, day).length) (parent.days[day] ??= emptyDay()).done.push(`${item.bookId}${keyOf(item)}`)
}
