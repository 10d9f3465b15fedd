import { books, groupsOf, type Book, type WordGroup } from '../content'
import type { Parent } from '../state'
import { daysAgo, grantCoins } from './ledger'
import { progressIn } from './progress'
import { finishDictation, finishLevel } from './study'

/** How many days ago the child studied, and how many levels on that day. */
const HISTORY = [
  [23, 2],
  [22, 1],
  [20, 2],
  [19, 1],
  [17, 2],
  [16, 2],
  [14, 1],
  [13, 2],
  [11, 2],
  [9, 2],
  [8, 1],
  [6, 2],
  [4, 1],
  [3, 2],
  [2, 1],
  [1, 1],
] as const

/** Fills the records of a child who has finished one textbook and studies the next. */
export function demoStudy(parent: Parent) {
  const [done, current] = books as [Book, Book]
  parent.bookId = current.id
  parent.shelf = [current.id, done.id]
  const next = studyUntilNow(parent, [...groupsOf(done), ...groupsOf(current)])
  progressIn(parent, current.id).groupId = next.id
  for (const book of [done, current]) passTests(parent, book)
}

/** Finishes levels as `HISTORY` says. Returns the first unfinished level. */
function studyUntilNow(parent: Parent, levels: WordGroup[]) {
  let index = 0
  for (const [ago, count] of HISTORY) {
    const day = daysAgo(ago)
    for (const level of levels.slice(index, index + count)) {
      const mistakes = index++ % 4 === 2 ? 1 : 0
      finishLevel(parent, level, 150 + level.words.length * 12, day)
      finishDictation(parent, level, { star: 3 - mistakes, seconds: 60 + level.words.length * 10 }, day)
      grantCoins(parent, level.words.length - mistakes, '单词听写', day)
    }
  }
  return levels[index]!
}

/** Marks the tests of each unit as passed whose levels are all finished. */
function passTests(parent: Parent, book: Book) {
  const progress = progressIn(parent, book.id)
  for (const { id, groups } of book.units) {
    if (groups.every((group) => progress.groups[group.id]?.star)) progress.units[id] = { sound: true, dictation: true, chinese: true }
  }
}
