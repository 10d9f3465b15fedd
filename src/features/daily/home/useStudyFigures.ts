import { computed, ref, watch } from 'vue'
import { findStudyBookToDay, findStudyToDay, type TodayStudyStats } from '@/api/studyCentre'
import type { Lifetime } from '@/phone/lifetime'
import { useRecord } from '@/shared/controls/useRecord'
import { findCurrentBook, readCurrentBook } from '@/shared/study/currentBook'
import { TaskCode, tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { storeForParent } from '@/store/parentData'

const nothingStudied = (): TodayStudyStats => ({ useTime: 0, wordNew: 0, syncNum: 0, wordReview: 0, reviewCount: 0 })
const TASK_MINUTES = 10

/** The textbook being studied, what was learned of it, and what was studied today. */
export function useStudyFigures() {
  const booklist = computed(readCurrentBook)
  const book = useRecord(findCurrentBook)
  const today = ref(nothingStudied())
  const learningStats = ref({ totalWords: 0, reviewCount: 0 })
  /** The show whose figures are asked for. */
  let latest: Lifetime | undefined

  async function findStudyToDays(visit: Lifetime) {
    latest = visit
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

  // The one chosen on another phone comes when it comes.
  watch(
    () => booklist.value.bookId,
    () => latest?.alive && void findStudyBookToDays(latest).catch(() => {}),
  )

  function forgetFigures() {
    book.clear()
    today.value = nothingStudied()
    learningStats.value = { totalWords: 0, reviewCount: 0 }
  }

  return {
    booklist,
    book,
    today,
    learningStats,
    /** A failed request has been told to the parent; the figures stay. */
    loadFigures: (visit: Lifetime) => void findStudyToDays(visit).catch(() => {}),
    forgetFigures,
  }
}
