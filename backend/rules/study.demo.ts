import { books, groupsOf, type Book, type WordGroup } from '../content'
import type { Parent } from '../state'
import { daysAgo, grantCoins } from './ledger'
import { progressIn } from './progress'
import { finishDictation, finishLevel } from './study'

/** Days of study, counted back from today, and how many levels each brought. */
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

/** One textbook is done, the child is well into the next. */
export function demoStudy(parent: Parent) {
  const [done, current] = books as [Book, Book]
  parent.bookId = current.id
  parent.shelf = [current.id, done.id]
  const next = studyUntilNow(parent, [...groupsOf(done), ...groupsOf(current)])
  progressIn(parent, current.id).groupId = next.id
  for (const book of [done, current]) passTests(parent, book)
}

/** Levels in their order; answers the one that comes next. */
function studyUntilNow(parent: Parent, levels: WordGroup[]) {
  let index = 0
  for (const [ago, count] of HISTORY) {
    const day = daysAgo(ago)
    for (const level of levels.slice(index, index + count)) {
      const missed = index++ % 4 === 2 ? 1 : 0
      finishLevel(parent, level, 150 + level.words.length * 12, day)
      finishDictation(parent, level, { star: 3 - missed, seconds: 60 + level.words.length * 10 }, day)
      grantCoins(parent, level.words.length - missed, '单词听写', day)
    }
  }
  return levels[index]!
}

/** Whoever has studied all levels of a unit has passed its tests, too. */
function passTests(parent: Parent, book: Book) {
  const progress = progressIn(parent, book.id)
  for (const { id, groups } of book.units) {
    if (groups.every((group) => progress.groups[group.id]?.star)) progress.units[id] = { sound: true, dictation: true, chinese: true }
  }
}
