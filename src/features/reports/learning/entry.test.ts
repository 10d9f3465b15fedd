/*
 * Checks how the query in the page's address and the list of books settle the report's book, class
 * and period. Queries go through `readEntry` first, since `findReportBook` and `getReportClassId`
 * work on its result.
 */
import { expect, test } from 'vitest'
import type { ClassBook } from '@/api/learningReport'
import { boundsOf, classNumberOf, findReportBook, getReportClassId, parseBookListResponse, readEntry, type EntryQuery } from './entry'

const book = (id: number, classId: number, bookId: number) => ({ id, classId, bookId }) as ClassBook
const BOOKS = [book(1, 11, 100), book(2, 12, 200), book(3, 13, 200)]
const scheduleDate = '2025-03-04'

// The lesson's class 13 wins over book 100 in the address. Class 99 fits no book, so book 200
// decides and its first match is book 2, yet the class stays 99. An empty date means no lesson, so
// the class is then the book's `id`, 2, and not its `classId`, 12.
test.each<[EntryQuery, number | undefined, number, number]>([
  [{}, undefined, 1, 1],
  [{ classId: '13', scheduleDate, bookId: '100' }, undefined, 3, 13],
  [{ classId: '99', scheduleDate, bookId: '200' }, undefined, 2, 99],
  [{ classId: '13', scheduleDate: '', bookId: '200' }, undefined, 2, 2],
  [{ bookId: '200' }, 3, 3, 3],
])('with the query %j and the picked book %s, the report is on book %d and class %d', (query, picked, id, classId) => {
  const entry = readEntry(query)
  const current = findReportBook(BOOKS, entry, picked)!
  expect([current.id, getReportClassId(current, entry.lesson)]).toEqual([id, classId])
})

test('classes are numbered if they use the same book', () => {
  const books = ['上册', '下册', '上册'].map((gradeName, id) => ({ ...book(id, id, 100), gradeName }))
  expect(books.map((each) => classNumberOf(each, books))).toEqual(['班级1', '', '班级2'])
})

// The dash stays when the end time is absent, and "A1" is kept as text because it isn't a number.
test("a lesson's texts may be absent or badly encoded", () => {
  const { lesson } = readEntry({ classId: 'A1', scheduleDate, scheduleStartTime: '09:30:00', teacherName: '100%' })
  expect(lesson).toEqual({ classId: 'A1', date: scheduleDate, hours: '09:30-', teacherName: '100%' })
})

test.each(['2024-02-29', '2025-02-28', '2025-12-31'])('a month ends on %s', (endTime) =>
  expect(boundsOf(endTime.slice(0, 7))).toEqual({ weekTime: `${endTime.slice(0, 8)}01`, endTime }),
)

test('the server may send the books in one of three formats', () => {
  const answers = [[...BOOKS, null as never], { list: BOOKS }, { records: BOOKS }, {}, null]
  expect(answers.map((answer) => parseBookListResponse(answer).length)).toEqual([3, 3, 3, 0, 0])
})
