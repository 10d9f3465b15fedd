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
 * The book that the child studies, and its units. Each show brings both up to date. Another book than before,
 * and coming back from a page above, start the units over, which `onReset` hears of. When the book can't be
 * read, its units stay.
 */
export function useBookUnits(onReset?: () => void) {
  const book = useRecord(async () => (await selectBookStudy({ pageSize: PAGE_SIZE, pageNum: 1 })).list?.[0], { log: '加载书籍数据失败:' })
  const units = useUnitList((paging) => selectUnitWordBook({ bookId: book.data!.bookId, ...paging }))
  const page = usePage()

  async function loadBookData() {
    const before = book.data?.bookId
    if (!(await book.reload())) return
    if (before && before === book.data?.bookId) return void units.reload()
    units.clear()
    onReset?.()
    if (book.data) void units.more()
  }

  /** At once: a late answer must take nothing from a child who has begun to choose. The first units stay until they come anew. */
  function startOver() {
    if (units.items.length > PAGE_SIZE) units.resume({ items: units.items.slice(0, PAGE_SIZE), nextPage: 2 })
    onReset?.()
  }

  page.onShow(() => {
    if (page.hasReturned) startOver()
    void loadBookData()
  })

  return proxyRefs({
    book: computed((): Partial<CurrentBook> => book.data ?? {}),
    units,
    state: computed(() => (book.data ? units.state : book.state)),
    retry: () => (book.data ? units.more() : loadBookData()),
  })
}
