/*
 * Supplies a paged list of articles together with the filter that narrows it. Each request looks
 * up the current book and reads the filter anew, so a reload follows changes to both.
 */
import { shallowRef, watch } from 'vue'
import { aiQuestionSubmit, searchAiWrongQuestionPage } from '@/api/aiReading'
import { usePage } from '@/phone/pages'
import { usePagedList } from '@/shared/controls/usePagedList'
import { onResolved } from '@/shared/errands/onResolved'
import type { DateRange } from '@/shared/kit/dateRange'
import { findCurrentBook } from '@/shared/study/currentBook'
import { useUserStore } from '@/store/user'

/**
 * Exists only on this side: the request sends null instead.
 */
const ALL = 2
export const STATES = [
  { text: '全部', value: ALL },
  { text: '未清理', value: 0 },
  { text: '已清理', value: 1 },
] as const

export interface Filter {
  state: (typeof STATES)[number]['value']
  range?: DateRange
}

/**
 * Loads the articles of the current textbook in which the child has got questions wrong. Reloads them when the page shows, and starts again
 * when the filter changes.
 */
export function useWrongQuestions() {
  const userId = useUserStore().userInfo.id
  // The ref is shallow, so assign a whole new object: changing `filter.value.state` in place would
  // not trigger the watcher.
  const filter = shallowRef<Filter>({ state: ALL })

  const articles = usePagedList(
    async ({ pageNum }) => {
      const { bookId } = await findCurrentBook()
      // Read after the await, so a change made during the book lookup still counts. A missing
      // range gives null for both dates.
      const { state, range: { startDate = null, endDate = null } = {} } = filter.value
      const status = state === ALL ? null : state
      const answer = await searchAiWrongQuestionPage({ userId, bookId, pageNum, pageSize: 10, status, startDate, endDate })
      return { list: answer?.list, total: answer?.total }
    },
    { log: '获取错题失败:' },
  )

  watch(filter, articles.restart)
  usePage().onShow(articles.reload)
  onResolved(articles.reload, aiQuestionSubmit.url)

  return { filter, articles }
}
