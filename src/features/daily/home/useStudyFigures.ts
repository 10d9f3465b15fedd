import { computed, ref, watch } from 'vue'
import { findStudyBookToDay, findStudyToDay, type TodayStudyStats } from '@/api/studyCentre'
import type { Lifetime } from '@/phone/lifetime'
import { useRecord } from '@/shared/controls/useRecord'
import { findCurrentBook, readCurrentBook } from '@/shared/study/currentBook'
import { TaskCode, tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { storeForParent } from '@/store/parentData'

const emptyFigures = (): TodayStudyStats => ({ useTime: 0, wordNew: 0, syncNum: 0, wordReview: 0, reviewCount: 0 })
/** Minutes of study in a day that complete the reward task. */
const TASK_MINUTES = 10

/** Loads the current textbook, how much of it the child has learned, and today's figures. */
export function useStudyFigures() {
  const booklist = computed(readCurrentBook)
  const book = useRecord(findCurrentBook)
  const today = ref(emptyFigures())
  const learningStats = ref({ totalWords: 0, reviewCount: 0 })
  /** The last visit for which figures were loaded. A visit lasts until the page is shown again. */
  let latestVisit: Lifetime | undefined

  async function findStudyToDays(visit: Lifetime) {
    latestVisit = visit
    const figures = await findStudyToDay()
    if (!visit.alive) return
    if (figures) today.value = figures
    if (Number(today.value.useTime) >= TASK_MINUTES) void tryCompleteTaskByCode(TaskCode.STUDY_TEN_MINUTES)
    await findStudyBookToDays(visit)
  }

  async function findStudyBookToDays(visit: Lifetime) {
    const { bookId } = booklist.value
    if (!bookId) return console.warn('[index] findStudyBookToDays: no bookId, skip')
    const figures = await findStudyBookToDay({ bookId })
    if (!visit.alive || bookId !== booklist.value.bookId) return
    learningStats.value = { totalWords: figures?.wordCount || 0, reviewCount: figures?.reviewCount || 0 }
    today.value.reviewCount = learningStats.value.reviewCount
    storeForParent('findStudyToDay', today.value)
  }

  // The textbook can change while the page is visible: the parent may have chosen another one on another phone.
  watch(
    () => booklist.value.bookId,
    () => latestVisit?.alive && void findStudyBookToDays(latestVisit).catch(() => {}),
  )

  function clearFigures() {
    book.clear()
    today.value = emptyFigures()
    learningStats.value = { totalWords: 0, reviewCount: 0 }
  }

  return {
    booklist,
    book,
    today,
    learningStats,
    /** If a request fails, the HTTP client shows a toast, and the old figures stay. */
    loadFigures: (visit: Lifetime) => void findStudyToDays(visit).catch(() => {}),
    clearFigures,
  }
}
