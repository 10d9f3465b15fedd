import type { CurrentBook } from '@/api/bookUnit'
import type { NowGroupPosition, WordLevel } from '@/api/wordGroupRecord'
import { bookById, groupById, groupsOf, type Book, type WordGroup } from '../content'
import { Refusal } from '../refusal'
import { coverOf } from '../media/pictures/content'
import { addParentFields, type Parent } from '../state'

/* A child's progress in the textbooks. */

export interface GroupProgress {
  /** The three study steps are done. */
  isFinish: boolean
  /** The most stars reached in the dictation, 1 to 3; 0 before the first one. */
  star: number
}

export interface UnitProgress {
  /** Whether each of the unit's three tests was passed. */
  sound: boolean
  dictation: boolean
  chinese: boolean
}

export interface BookProgress {
  /** The level that the child studies now. */
  groupId: number | null
  /** The level that was finished last. */
  lastGroupId: number | null
  groups: Record<number, GroupProgress>
  units: Record<number, UnitProgress>
}

interface Progress {
  bookId: number | null
  shelf: number[]
  books: Record<number, BookProgress>
}

declare module '../state' {
  interface Parent extends Progress {}
}

addParentFields<Progress>(() => ({ bookId: null, shelf: [], books: {} }))

/** Sample books, whose levels are all open: their unit tests count as passed. */
const OPEN_BOOKS = [600, 4231, 4232]
const ALL_TESTS_PASSED = 3

export function bookOf(id: unknown) {
  const book = bookById(Number(id))
  if (!book) throw new Refusal('没有找到这本教材')
  return book
}

export function groupOf(id: unknown) {
  const group = groupById(Number(id))
  if (!group) throw new Refusal('没有找到这个关卡')
  return group
}

export const progressIn = (parent: Parent, bookId: number): BookProgress =>
  (parent.books[bookId] ??= { groupId: null, lastGroupId: null, groups: {}, units: {} })

export const groupProgress = (parent: Parent, { bookId, id }: WordGroup) =>
  (progressIn(parent, bookId).groups[id] ??= { isFinish: false, star: 0 })

/** Returns how many of a unit's three tests were passed. */
export function testsPassed(parent: Parent, bookId: number, unitId: number) {
  if (OPEN_BOOKS.includes(bookId)) return ALL_TESTS_PASSED
  return Object.values(parent.books[bookId]?.units[unitId] ?? {}).filter(Boolean).length
}

export function levelOf(parent: Parent, group: WordGroup): WordLevel {
  const { id, unitId, bookId, uindex, rindex } = group
  const { isFinish, star } = parent.books[bookId]?.groups[id] ?? { isFinish: false, star: 0 }
  return { groupId: id, unitId, bookId, uindex, rindex, star, isFinish: Number(isFinish), status: testsPassed(parent, bookId, unitId) }
}

/** Returns the page of the item at `index` and its 1-based position there; zeros for the index -1. */
export const pagePositionOf = (index: number, pageSize: number) =>
  index < 0 ? { page: 0, position: 0 } : { page: Math.floor(index / pageSize) + 1, position: (index % pageSize) + 1 }

export function positionIn(parent: Parent, book: Book, pageSize: number): NowGroupPosition {
  const { groupId, lastGroupId } = progressIn(parent, book.id)
  const groups = groupsOf(book)
  const now = pagePositionOf(
    Math.max(
      groups.findIndex(({ id }) => id === groupId),
      0,
    ),
    pageSize,
  )
  const last = pagePositionOf(
    groups.findIndex(({ id }) => id === lastGroupId),
    pageSize,
  )
  return { wordGroupPage: now.page, wordGroupPosition: now.position, syncPage: last.page, syncPosition: last.position }
}

/** Counts the words of the levels whose dictation was done. */
export const countLearnedWords = (parent: Parent, book: Book) =>
  groupsOf(book).reduce((sum, group) => sum + (parent.books[book.id]?.groups[group.id]?.star ? group.words.length : 0), 0)

export const countWords = (book: Book) => groupsOf(book).reduce((sum, { words }) => sum + words.length, 0)

/** Returns a textbook in the app's format, with the level that the child studies there. */
export function bookRecord(parent: Parent, book: Book): CurrentBook {
  const groups = groupsOf(book)
  const group = groups.find(({ id }) => id === parent.books[book.id]?.groupId) ?? groups[0]
  return {
    id: book.id,
    bookId: book.id,
    editionId: book.editionId,
    editionName: book.editionName,
    gradeId: book.gradeId,
    gradeName: book.gradeName,
    groupId: group?.id ?? null,
    unitId: group?.unitId ?? null,
    icon: `/files/${coverOf(book)}`,
    subjectId: book.subjectId,
    subjectName: book.subjectName,
    type: null,
  }
}

/** Returns the parent's books, the current one first. */
export const shelfOf = ({ bookId, shelf }: Parent) =>
  [...new Set([...(bookId ? [bookId] : []), ...shelf])].flatMap((id) => bookById(id) ?? [])
