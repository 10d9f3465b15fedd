import { computed, proxyRefs } from 'vue'
import type { CurrentBook } from '@/api/bookUnit'
import { selectBookStudy, selectUnitWordBook, type DictationUnit } from '@/api/dictation'
import type { PageQuery } from '@/api/records'
import { usePage } from '@/phone/pages'
import { usePagedList, type PageAnswer } from '@/shared/controls/usePagedList'
import { useRecord } from '@/shared/controls/useRecord'

const PAGE_SIZE = 20

export type UnitList = ReturnType<typeof useUnitList>

/** A list of units with their words. If the server doesn't return the number of pages, there is only one. */
export const useUnitList = (load: (page: PageQuery) => Promise<PageAnswer<DictationUnit> | null | undefined>) =>
  usePagedList(
    async ({ pageNum }) => {
      const answer = await load({ pageSize: PAGE_SIZE, pageNum })
      return { list: answer?.list, totalPage: answer?.totalPage || 1 }
    },
    { inTurn: true, idOf: ({ unitId }) => unitId, keepsRows: true, log: '加载单元数据失败:' },
  )

/**
 * Loads the child's textbook and its units whenever the page shows. `onReset` is called when the page must clear its selection: if the book
 * has changed, and if the child returns from another page. If the book can't be loaded, the old units stay.
 */
export function useBookUnits(onReset?: () => void) {
  const book = useRecord(async () => (await selectBookStudy({ pageSize: PAGE_SIZE, pageNum: 1 })).list?.[0], { log: '加载书籍数据失败:' })
  const units = useUnitList((paging) => selectUnitWordBook({ bookId: book.data!.bookId, ...paging }))
  const page = usePage()

  async function loadBookData() {
    const previousId = book.data?.bookId
    if (!(await book.reload())) return
    if (previousId && previousId === book.data?.bookId) return void units.reload()
    units.clear()
    onReset?.()
    if (book.data) void units.more()
  }

  /**
   * Clears the selection and keeps only the first page of units. Call this as soon as the page shows: if it waited for the server's answer,
   * it could clear units that the child has selected meanwhile.
   */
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
