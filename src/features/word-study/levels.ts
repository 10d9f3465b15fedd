import { shallowRef } from 'vue'
import { updateUnitStudyNow } from '@/api/bookUnit'
import type { Id } from '@/api/records'
import { wordUp, type WordLevel } from '@/api/wordGroupRecord'
import { isRefusal } from '@/http/messages'

/** Levels per page. The server and the stored position count the levels of a book in pages. */
export const PAGE_SIZE = 7

/** The ids by which the server finds a level. Page parameters hold them as text. */
export interface LevelIds {
  bookId: Id
  unitId: Id
  groupId: Id
}

/** Returns the code of a level: "2-5" for the fifth level of the second unit. It is empty if the level lacks a number. */
export const levelCodeOf = ({ uindex, rindex }: Partial<Pick<WordLevel, 'uindex' | 'rindex'>>) =>
  uindex && rindex ? `${uindex}-${rindex}` : ''

/** Returns the address of a page that opens for one level. Pages that show the level's code need it in the address. */
export function buildLevelUrl(route: string, { bookId, groupId, unitId }: LevelIds, levelCode?: string) {
  const parameters = Object.entries({ bookId, groupId, unitId, level: levelCode }).flatMap(([name, value]) =>
    value === undefined ? [] : `${name}=${encodeURIComponent(value)}`,
  )
  return `${route}?${parameters.join('&')}`
}

/** Loads a level with its words: the record that the study pages expect in the storage, under "wordrecall". */
export const fetchLevelWords = ({ bookId, unitId, groupId }: LevelIds) =>
  wordUp({ bookId, unitId, groupId, phoneticCategory: 1, number: 1, source: 0 })

/** Resolves with undefined if the server refuses the request, for example because the level in a link doesn't exist. */
export const undefinedIfRefused = <Answer>(request: Promise<Answer>) =>
  request.catch((error: unknown) => {
    if (isRefusal(error)) return undefined
    throw error
  })

/** The level that the child started last, until the server returns a newer position. */
export const startedLevel = shallowRef<LevelIds>()

/** Makes this the child's current level, here and on the server. */
export function startLevel(level: LevelIds) {
  startedLevel.value = level
  return updateUnitStudyNow({ bookId: level.bookId, unitId: level.unitId, wordGroupId: level.groupId })
}

const TEST_PASSED = 3

/** Returns whether the child must pass the previous unit's test first. `previous` is the level before this one in the book. */
export const needsUnitTest = (level: WordLevel, previous: WordLevel | undefined) =>
  previous !== undefined && Number(previous.unitId) !== Number(level.unitId) && Number(previous.status) !== TEST_PASSED

/** The position of the level that was opened last, stored under "currentlevel". */
export interface LevelPosition {
  bookid: number
  /** The page of the level, counted from 1. */
  pageNum: number
  /** The level's position on that page, counted from 1. */
  index: number
  /** The number of levels on that page. */
  pageTotal: number
}

/** Returns the stored value as a position, or undefined if it isn't a valid one. */
export function readLevelPosition(stored: unknown): LevelPosition | undefined {
  const { bookid, pageNum, index, pageTotal } = (stored ?? {}) as Record<keyof LevelPosition, unknown>
  const position = { bookid: Number(bookid), pageNum: Number(pageNum), index: Number(index), pageTotal: Number(pageTotal) || PAGE_SIZE }
  return Object.values(position).every((value) => Number.isInteger(value) && value > 0) ? position : undefined
}

export const nextPositionOf = (position: LevelPosition): LevelPosition =>
  position.index >= position.pageTotal
    ? { ...position, pageNum: position.pageNum + 1, index: 1 }
    : { ...position, index: position.index + 1 }
