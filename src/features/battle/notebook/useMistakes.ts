/*
 * Feeds a paged list with mistakes from one of two requests, chosen by whether there is a `unit`.
 * The list calls `getData` for each page, which drops words cleared on the phone, and
 * `changeOrder` restarts it with another order.
 */
import { shallowRef } from 'vue'
import { getPkUserWordMistake } from '@/api/pk'
import { getUserUnitWordMistake, type MistakeOrder, type WordMistakes } from '@/api/wordGroupRecord'
import { usePagedList } from '@/shared/controls/usePagedList'
import { findCurrentBook } from '@/shared/study/currentBook'
import { findClearedWordIds, type TestedUnit } from '@/shared/study/mistakes'
import { withoutCleared } from './wipeOut'

/** Loads the words that the child got wrong, in the tests of `unit` or, without it, in battles. */
export function useMistakes(unit?: TestedUnit) {
  const order = shallowRef<MistakeOrder>('1')

  async function fetchMistakes(pageNum: number) {
    // `order` is read before the book is awaited, so a later change does not alter this request.
    const query = { type: order.value, pageSize: 10, pageNum }
    if (unit) return getUserUnitWordMistake({ ...query, ...unit })
    const { bookId = '' } = await findCurrentBook()
    return getPkUserWordMistake({ ...query, bookId })
  }

  async function getData({ pageNum }: { pageNum: number }) {
    const clearedIds = findClearedWordIds(unit)
    const answer = await fetchMistakes(pageNum)
    // A page may become empty here but keeps its `list`, so `isLast` does not take it for the end.
    return clearedIds.size && answer?.list ? { ...answer, list: withoutCleared(clearedIds, answer.list) } : answer
  }

  const groups = usePagedList<WordMistakes>(getData, {
    inTurn: true,
    // A missing or zero `totalPage` counts as one page.
    isLast: ({ list, totalPage }, pageNum) => !list || pageNum >= (totalPage || 1),
    onError: console.error,
  })

  function changeOrder(chosen: MistakeOrder) {
    order.value = chosen
    return groups.restart()
  }

  return { groups, order, changeOrder }
}
