import { shallowRef } from 'vue'
import { updateUnitStudyNow } from '@/api/bookUnit'
import type { Id } from '@/api/records'
import { wordUp, type WordLevel } from '@/api/wordGroupRecord'
import { isRefusal } from '@/http/messages'

/** A book's levels are counted in pages of seven, in book order. */
export const PAGE_SIZE = 7

/** What names a level to the server; page parameters give the ids as text. */
export interface LevelIds {
  bookId: Id
  unitId: Id
  groupId: Id
}

/** "2-5": the fifth level of the second unit. A level that lacks a number has no code. */
export const levelCode = ({ uindex, rindex }: Partial<Pick<WordLevel, 'uindex' | 'rindex'>>) =>
  uindex && rindex ? `${uindex}-${rindex}` : ''

/** Address of a page that works on one level; some of them show the level's code. */
export function levelUrl(route: string, { bookId, groupId, unitId }: LevelIds, level?: string) {
  const parameters = Object.entries({ bookId, groupId, unitId, level }).flatMap(([name, value]) =>
    value === undefined ? [] : `${name}=${encodeURIComponent(value)}`,
  )
  return `${route}?${parameters.join('&')}`
}

/** The level's words, as the pages that study them find them under "wordrecall". */
export const wordsOfLevel = ({ bookId, unitId, groupId }: LevelIds) =>
  wordUp({ bookId, unitId, groupId, phoneticCategory: 1, number: 1, source: 0 })

/** What an address names may not exist: nothing then. */
export const ifThere = <Found>(answer: Promise<Found>) =>
  answer.catch((error: unknown) => {
    if (isRefusal(error)) return undefined
    throw error
  })

/** The level that the child has begun since the server last told where they are. */
export const begunLevel = shallowRef<LevelIds>()

/** Tells the server that the child studies here now. */
export function studyHere(level: LevelIds) {
  begunLevel.value = level
  return updateUnitStudyNow({ bookId: level.bookId, unitId: level.unitId, wordGroupId: level.groupId })
}

const TEST_PASSED = 3

/** A unit opens only after the test of the one before it. `previous` is the level before this one in the book. */
export const needsUnitTest = (level: WordLevel, previous: WordLevel | undefined) =>
  previous !== undefined && Number(previous.unitId) !== Number(level.unitId) && Number(previous.status) !== TEST_PASSED

/** The level that was opened last, stored under "currentlevel". */
export interface LevelPosition {
  bookid: number
  /** Its page, its place there from 1, and how many levels that page holds. */
  pageNum: number
  index: number
  pageTotal: number
}

/** The stored position, if it is one. */
export function readLevelPosition(stored: unknown): LevelPosition | undefined {
  const { bookid, pageNum, index, pageTotal } = (stored ?? {}) as Record<keyof LevelPosition, unknown>
  const position = { bookid: Number(bookid), pageNum: Number(pageNum), index: Number(index), pageTotal: Number(pageTotal) || PAGE_SIZE }
  return Object.values(position).every((value) => Number.isInteger(value) && value > 0) ? position : undefined
}

export const followingPosition = (position: LevelPosition): LevelPosition =>
  position.index >= position.pageTotal
    ? { ...position, pageNum: position.pageNum + 1, index: 1 }
    : { ...position, index: position.index + 1 }
