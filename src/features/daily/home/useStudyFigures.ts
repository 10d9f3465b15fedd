import { ref, shallowRef } from 'vue'
import { selectBooks, selectBookStudy, type CurrentBook } from '@/api/bookUnit'
import { findStudyBookToDay, findStudyToDay, type TodayStudyStats } from '@/api/studyCentre'
import type { Lifetime } from '@/phone/lifetime'
import { getStored, store } from '@/phone/storage'
import { readCurrentBook } from '@/shared/study/currentBook'
import { TaskCode, tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { firstBook } from './textbook'

const nothingStudied = (): TodayStudyStats => ({ useTime: 0, wordNew: 0, syncNum: 0, wordReview: 0, reviewCount: 0 })
const TASK_MINUTES = 10

/** The textbook being studied, what was learned of it, and what was studied today. */
export function useStudyFigures() {
  const booklist = shallowRef<Partial<CurrentBook>>(readCurrentBook())
  const today = ref(nothingStudied())
  const learningStats = ref({ totalWords: 0, reviewCount: 0 })

  const showStoredBook = () => void (booklist.value = readCurrentBook())

  /** Takes a book from the server, unless the parent has chosen one meanwhile. */
  function settle(book: Partial<CurrentBook>, visit: Lifetime) {
    if (!visit.alive) return
    if (!readCurrentBook().bookId) store('booklist', book)
    showStoredBook()
  }

  async function ensureBooklistLoaded(visit: Lifetime) {
    showStoredBook()
    if (typeof getStored('booklist') !== 'object') {
      try {
        const book = await selectBookStudy()
        if (book && typeof book === 'object') settle(book, visit)
      } catch (error) {
        console.error('[index] selectBookStudy', error)
      }
    }
    if (booklist.value.bookId || !visit.alive) return
    try {
      settle(firstBook(await selectBooks({ editionName: null, grade: null })), visit)
    } catch (error) {
      console.error('[index] ensureBooklistLoaded', error)
    }
  }

  async function findStudyToDays(visit: Lifetime) {
    const figures = await findStudyToDay()
    if (!visit.alive) return
    if (figures) today.value = figures
    if (Number(today.value.useTime) >= TASK_MINUTES) void tryCompleteTaskByCode(TaskCode.STUDY_TEN_MINUTES)
    await findStudyBookToDays(visit)
  }

  async function findStudyBookToDays(visit: Lifetime) {
    const bookId = booklist.value.bookId ?? readCurrentBook().bookId
    if (!bookId) return console.warn('[index] findStudyBookToDays: no bookId, skip')
    const book = await findStudyBookToDay({ bookId })
    if (!visit.alive) return
    learningStats.value = { totalWords: book?.wordCount || 0, reviewCount: book?.reviewCount || 0 }
    today.value.reviewCount = learningStats.value.reviewCount
    store('findStudyToDay', today.value)
  }

  function forgetFigures() {
    today.value = nothingStudied()
    learningStats.value = { totalWords: 0, reviewCount: 0 }
  }

  return {
    booklist,
    today,
    learningStats,
    showStoredBook,
    ensureBooklistLoaded,
    /** A failed request has been told to the parent; the figures stay. */
    loadFigures: (visit: Lifetime) => void findStudyToDays(visit).catch(() => {}),
    forgetFigures,
  }
}
