import { proxyRefs, shallowRef } from 'vue'
import type { CurrentBook } from '@/api/bookUnit'
import { selectBookStudy, selectUnitWordBook, type DictationUnit } from '@/api/dictation'
import type { PageQuery } from '@/api/records'
import { usePage } from '@/phone/pages'
import { usePagedList, type PageAnswer } from '@/shared/controls/usePagedList'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'

const PAGE_SIZE = 20

export type UnitList = ReturnType<typeof useUnitList>

/** Units with their words, page by page. An answer that counts no pages is the last. */
export const useUnitList = (load: (page: PageQuery) => Promise<PageAnswer<DictationUnit> | null | undefined>) =>
  usePagedList(
    async ({ pageNum }) => {
      const answer = await load({ pageSize: PAGE_SIZE, pageNum })
      return { list: answer?.list, totalPage: answer?.totalPage || 1 }
    },
    { inTurn: true, onError: (error) => console.error('加载单元数据失败:', error) },
  )

/**
 * The book that the child studies, and its units. Each show asks for the book again and starts its units
 * over, which `onReset` hears of; when the book can't be read, all stays as it was.
 */
export function useBookUnits(onReset?: () => void) {
  const book = shallowRef<Partial<CurrentBook>>({})
  /** The book could not be read, and none is shown. */
  const failed = shallowRef(false)
  const units = useUnitList((paging) => selectUnitWordBook({ bookId: book.value.bookId!, ...paging }))

  const loadBookData = useSubmitOnce(async () => {
    failed.value = false
    try {
      const { list } = await selectBookStudy({ pageSize: PAGE_SIZE, pageNum: 1 })
      book.value = list?.[0] ?? {}
    } catch (error) {
      failed.value = !book.value.bookId
      return console.error('加载书籍数据失败:', error)
    }
    units.clear()
    onReset?.()
    if (book.value.bookId) void units.more()
  })
  usePage().onShow(loadBookData)

  return proxyRefs({ book, failed, units, loadBookData })
}
