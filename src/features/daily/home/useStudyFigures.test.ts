/*
 * Runs the study figures against mocked server calls, with the chosen textbook taken from the
 * phone's storage. Loading returns no promise, so each test polls until the last effect of the
 * chain is visible and only then checks the rest. The title of a textbook is tested here too.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { CurrentBook } from '@/api/bookUnit'
import { findStudyBookToDay, findStudyToDay, type TodayStudyStats } from '@/api/studyCentre'
import { Lifetime } from '@/phone/lifetime'
import { getStored, store } from '@/phone/storage'
import { chooseBook } from '@/shared/study/currentBook'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { titleOf } from './textbook'
import { useStudyFigures } from './useStudyFigures'

vi.mock('@/api/bookUnit')
vi.mock('@/api/studyCentre')
vi.mock('@/shared/tasks/tasks')

const book = (bookId: number, editionName = '', gradeName = '') => ({ bookId, editionName, gradeName }) as CurrentBook
const figures = (useTime: unknown) => ({ useTime, wordNew: 3, syncNum: 0, wordReview: 0 }) as TodayStudyStats

beforeEach(() => {
  localStorage.clear()
  // Also forgets earlier calls: the rows with 10 and '10' each expect exactly one report, and the
  // second would otherwise count two.
  vi.resetAllMocks()
})

// The limit of 10 is inclusive, and a text such as '10' is converted to a number before it is
// compared.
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
  // Storing is the last step, after the decision about the task, so a missing report can't just be
  // late. The 12 comes from the textbook's figures and is merged into today's.
  await vi.waitFor(() => expect(getStored('findStudyToDay')).toEqual({ ...figures(useTime), reviewCount: 12 }))
  expect(study.learningStats.value).toEqual({ totalWords: 90, reviewCount: 12 })
  expect(tryCompleteTaskByCode).toHaveBeenCalledTimes(reported ? 1 : 0)
})

test('the figures of the textbook are loaded again when another one is chosen', async () => {
  store('booklist', book(7))
  vi.mocked(findStudyBookToDay).mockImplementation(async ({ bookId }) => ({ wordCount: Number(bookId) * 10, reviewCount: 1 }))
  const study = useStudyFigures()
  // The visit is never ended; the watcher on the textbook's id loads again only while the latest
  // visit is alive.
  study.loadFigures(new Lifetime())
  await vi.waitFor(() => expect(study.learningStats.value.totalWords).toBe(70))
  await chooseBook(book(8))
  await vi.waitFor(() => expect(study.learningStats.value.totalWords).toBe(80))
})

test.each([
  [book(1, '人教版', '三年级上册'), '人教版-三年级上册'],
  [book(1, '人教版'), '人教版'],
  [book(1, '', '三年级上册'), '未选择教材'],
  [{}, '未选择教材'],
])('the title of %j is %s', (named, title) => expect(titleOf(named)).toBe(title))
