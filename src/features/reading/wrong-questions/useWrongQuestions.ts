import { reactive, shallowRef, watch } from 'vue'
import { searchAiWrongQuestionPage } from '@/api/aiReading'
import { getCachedUserId } from '@/api/student'
import { usePage } from '@/phone/pages'
import { usePagedList } from '@/shared/controls/usePagedList'
import type { DateRange } from '@/shared/kit/dateRange'
import { readCurrentBook } from '@/shared/study/currentBook'
import { rowOf } from './rows'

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

/** The wrong questions of the current textbook, loaded anew at every show and for every filter. */
export function useWrongQuestions() {
  const userId = getCachedUserId()
  const { bookId } = readCurrentBook()
  const filter = shallowRef<Filter>({ state: ALL })
  const finished = shallowRef(false)

  const rows = usePagedList(
    async ({ pageNum }) => {
      const { state, range: { startDate = null, endDate = null } = {} } = filter.value
      const status = state === ALL ? null : state
      const answer = await searchAiWrongQuestionPage({ userId, bookId, pageNum, pageSize: 10, status, startDate, endDate })
      return { list: answer?.list?.map((article) => reactive(rowOf(article))), total: answer?.total }
    },
    { keepsRows: true, onError: (error) => console.error('获取错题失败:', error) },
  )

  watch(
    () => rows.state,
    (state) => {
      if (state === 'loading' || state === 'failed') return
      finished.value = state !== 'more'
      for (const row of rows.items) row.ismore = false
    },
  )
  watch(filter, rows.reload)
  usePage().onShow(rows.reload)

  return { filter, rows, finished }
}
