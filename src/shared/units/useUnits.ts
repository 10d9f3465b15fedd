import { computed, proxyRefs, shallowRef } from 'vue'
import type { CurrentBook } from '@/api/bookUnit'
import { selectBookStudy, selectUnitWordBook, type DictationUnit } from '@/api/dictation'
import type { PageQuery } from '@/api/records'
import { usePage } from '@/phone/pages'
import { usePagedList, type ListState, type PageAnswer } from '@/shared/controls/usePagedList'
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
 * The book that the child studies, and its units. Each show brings both up to date; another book than
 * before starts its units over, which `onReset` hears of. When the book can't be read, all stays as it was.
 */
export function useBookUnits(onReset?: () => void) {
  const book = shallowRef<Partial<CurrentBook>>({})
  /** How it stands with the book, while none is shown. */
  const bookState = shallowRef<ListState>('new')
  const units = useUnitList((paging) => selectUnitWordBook({ bookId: book.value.bookId!, ...paging }))

  const loadBookData = useSubmitOnce(async () => {
    const { bookId } = book.value
    bookState.value = 'loading'
    try {
      const { list } = await selectBookStudy({ pageSize: PAGE_SIZE, pageNum: 1 })
      book.value = list?.[0] ?? {}
    } catch (error) {
      bookState.value = 'failed'
      return console.error('加载书籍数据失败:', error)
    }
    bookState.value = 'empty'
    if (bookId && bookId === book.value.bookId) return void units.reload()
    units.clear()
    onReset?.()
    if (book.value.bookId) void units.more()
  })
  usePage().onShow(loadBookData)

  return proxyRefs({
    book,
    units,
    state: computed(() => (book.value.bookId ? units.state : bookState.value)),
    retry: () => (book.value.bookId ? units.more() : loadBookData()),
  })
}
