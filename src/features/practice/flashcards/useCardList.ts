import type { Paged, PageQuery } from '@/api/records'
import type { FailureOptions } from '@/shared/controls/failure'
import { usePagedList } from '@/shared/controls/usePagedList'

const PAGE_SIZE = 20
export const LOADING_MORE = '加载更多...'

/**
 * Fills in the totals that the server has omitted: `total` from an earlier answer, and `totalPage` if this page is not full and so must be
 * the last one.
 */
export function completePage<Item>(answer: Partial<Paged<Item>> | null | undefined, pageNum: number, knownTotal: number) {
  const isFull = (answer?.list?.length ?? 0) >= PAGE_SIZE
  return { ...answer, total: answer?.total || knownTotal, totalPage: answer?.totalPage || (isFull ? 0 : pageNum) }
}

export type CardList<Item> = ReturnType<typeof usePagedList<Item>>

/** A list of categories or words that is loaded page by page. */
export function useCardList<Item>(load: (page: PageQuery) => Promise<Partial<Paged<Item>>>, failure: FailureOptions) {
  const cards: CardList<Item> = usePagedList<Item>(
    async ({ pageNum }) => completePage(await load({ pageNum, pageSize: PAGE_SIZE }), pageNum, pageNum > 1 ? cards.total : 0),
    failure,
  )
  return cards
}
