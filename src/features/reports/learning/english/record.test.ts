/*
 * Checks how the English report turns books, reviews and word counts into rows, sums and tables,
 * including books without reviews and modules without data.
 */
import { expect, test } from 'vitest'
import type { WordModule } from '@/api/learningReport'
import { activeBooks, summariesOf, withProgress, wordTables } from './record'

/**
 * 37 of 200 is 18.5%, shown as 18; 58 of 200 is 29%.
 */
const wordBookVoList = [1, 2].map((source) => ({ source, totalNumber: 200, studyNumber: source === 1 ? 37 : 58 }))
const book = (bookId: number, status = 0) => ({ bookId, status, editionName: '', gradeName: '', wordBookVoList })

test('books with status 0 get a row for each category (phonics: two) and the sum of their reviews', () => {
  const books = activeBooks([book(1), book(2, 1), book(2070)]).map(withProgress)
  expect(books.map(({ classData }) => classData.map(({ progessNum }) => progessNum).join())).toEqual(['0,18,29,0', '0,29'])
  // Book 2 has reviews but is left out because of its status; book 2070 has none and gets 0.
  const reviews = [1, 2].map((bookId) => ({ bookId, unitStudentDetailsVoList: [{ reviewNum: 3 }, { reviewNum: 4 }] }))
  expect(summariesOf(books, reviews)).toEqual({
    1: { wordReviewNum: 7, memory: 0, listening: 37, listeningWrite: 58, write: 0 },
    2070: { wordReviewNum: 0, memory: 0, listeningWrite: 58 },
  })
})

test.each<[WordModule, string[]]>([
  ['a2', ['自然拼读-见词能读 2 0', '自然拼读-听音能写 4 9']],
  ['a3', ['自然拼读快速版-听读 0 0', '自然拼读快速版-听写 0 0']],
  ['a4', ['单词库-记忆 0 0']],
])('module %s shows %j', (tag, tables) => {
  const row = (category: number | null, strangeNum: number) => ({ category, strangeNum, familiarizeNum: 0, reStudyNum: 0 })
  // Of the two rows with category 0 the later one counts, giving 2 and not the sum 3. Category 1
  // and the null entries appear in no table.
  const process = {
    todaySource: { a2: [row(0, 1), row(0, 2), row(1, 3), row(2, 4), row(null, 5), null] },
    totalSource: { a2: [row(2, 9)] },
  }
  expect(wordTables(process, tag).map(({ title, period, total }) => `${title} ${period[0]} ${total[0]}`)).toEqual(tables)
})
