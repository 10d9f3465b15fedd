import { beforeEach, expect, test, vi } from 'vitest'
import { selectBooks, selectBookStudy, type CurrentBook } from '@/api/bookUnit'
import { findStudyBookToDay, findStudyToDay, type TodayStudyStats } from '@/api/studyCentre'
import { Lifetime } from '@/phone/lifetime'
import { getStored, store } from '@/phone/storage'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { titleOf } from './textbook'
import { useStudyFigures } from './useStudyFigures'

vi.mock('@/api/bookUnit')
vi.mock('@/api/studyCentre')
vi.mock('@/shared/tasks/tasks')

const book = (bookId: number | undefined, editionName = '', gradeName = '') => ({ bookId, editionName, gradeName }) as CurrentBook
const figures = (useTime: unknown) => ({ useTime, wordNew: 3, syncNum: 0, wordReview: 0 }) as TodayStudyStats

beforeEach(() => {
  localStorage.clear()
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

test.each([
  ['the stored one', book(7), book(8), [book(600)], 7],
  ["the server's, when none is stored", undefined, book(8), [book(600)], 8],
  ['the trial book, wherever it stands, for a parent without one', undefined, null, [book(1), book(600)], 600],
  ['the trial book in place of a stored one without id', book(undefined), book(8), [book(1), book(600)], 600],
  ['the first one, when there is no trial book', undefined, null, [book(1), book(2)], 1],
  ['none, when there are no books', undefined, null, null, undefined],
])('the textbook is %s', async (_, stored, studied, books, expected) => {
  store('booklist', stored)
  vi.mocked(selectBookStudy).mockResolvedValue(studied)
  vi.mocked(selectBooks).mockResolvedValue(books)
  const study = useStudyFigures()
  await study.ensureBooklistLoaded(new Lifetime())
  expect(study.booklist.value.bookId).toBe(expected)
  expect(getStored('booklist')).toEqual(study.booklist.value)
})

test('a failed request leads to the book list', async () => {
  vi.mocked(selectBookStudy).mockRejectedValue(new Error('offline'))
  vi.mocked(selectBooks).mockResolvedValue([book(600)])
  const study = useStudyFigures()
  await study.ensureBooklistLoaded(new Lifetime())
  expect(study.booklist.value.bookId).toBe(600)
})

test('a textbook chosen while the request runs stays, and one of a former parent is not kept', async () => {
  const study = useStudyFigures()
  vi.mocked(selectBookStudy).mockImplementation(async () => {
    store('booklist', book(7))
    return book(8)
  })
  await study.ensureBooklistLoaded(new Lifetime())
  expect(study.booklist.value.bookId).toBe(7)

  localStorage.clear()
  const visit = new Lifetime()
  vi.mocked(selectBookStudy).mockImplementation(async () => {
    visit.end()
    return book(8)
  })
  await study.ensureBooklistLoaded(visit)
  expect(getStored('booklist')).toBeUndefined()
})

test.each([
  [9, false],
  [10, true],
  ['10', true],
])('%j minutes of study report the task: %s', async (useTime, reported) => {
  store('booklist', book(7))
  vi.mocked(findStudyToDay).mockResolvedValue(figures(useTime))
  vi.mocked(findStudyBookToDay).mockResolvedValue({ wordCount: 90, reviewCount: 12 })
  const study = useStudyFigures()
  study.loadFigures(new Lifetime())
  await vi.waitFor(() => expect(getStored('findStudyToDay')).toEqual({ ...figures(useTime), reviewCount: 12 }))
  expect(study.learningStats.value).toEqual({ totalWords: 90, reviewCount: 12 })
  expect(tryCompleteTaskByCode).toHaveBeenCalledTimes(reported ? 1 : 0)
})

test.each([
  [book(1, '人教版', '三年级上册'), '人教版-三年级上册'],
  [book(1, '人教版'), '人教版'],
  [book(1, '', '三年级上册'), '未选择教材'],
  [{}, '未选择教材'],
])('%j is called %s', (named, title) => expect(titleOf(named)).toBe(title))
