import { computed, proxyRefs } from 'vue'
import type { CurrentBook } from '@/api/bookUnit'
import { selectBookStudy, selectUnitWordBook, type DictationUnit } from '@/api/dictation'
import type { PageQuery } from '@/api/records'
import { usePage } from '@/phone/pages'
import { usePagedList, type PageAnswer } from '@/shared/controls/usePagedList'
import { useRecord } from '@/shared/controls/useRecord'

const PAGE_SIZE = 20

export type UnitList = ReturnType<typeof useUnitList>

/** Units with their words, page by page. An answer that counts no pages is the last. */
export const useUnitList = (load: (page: PageQuery) => Promise<PageAnswer<DictationUnit> | null | undefined>) =>
  usePagedList(
    async ({ pageNum }) => {
      const answer = await load({ pageSize: PAGE_SIZE, pageNum })
      return { list: answer?.list, totalPage: answer?.totalPage || 1 }
    },
    { inTurn: true, log: '加载单元数据失败:' },
  )

/**
 * The book that the child studies, and its units. Each show brings both up to date; another book than
 * before starts its units over, which `onReset` hears of. When the book can't be read, all stays as it was.
 */
export function useBookUnits(onReset?: () => void) {
  const book = useRecord(async () => (await selectBookStudy({ pageSize: PAGE_SIZE, pageNum: 1 })).list?.[0], { log: '加载书籍数据失败:' })
  const units = useUnitList((paging) => selectUnitWordBook({ bookId: book.data!.bookId, ...paging }))

  async function loadBookData() {
    const before = book.data?.bookId
    if (!(await book.reload())) return
    if (before && before === book.data?.bookId) return void units.reload()
    units.clear()
    onReset?.()
    if (book.data) void units.more()
  }
  usePage().onShow(loadBookData)

  return proxyRefs({
    book: computed((): Partial<CurrentBook> => book.data ?? {}),
    units,
    state: computed(() => (book.data ? units.state : book.state)),
    retry: () => (book.data ? units.more() : loadBookData()),
  })
}
