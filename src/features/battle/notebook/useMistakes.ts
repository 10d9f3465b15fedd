import { shallowRef } from 'vue'
import { getPkUserWordMistake } from '@/api/pk'
import { getUserUnitWordMistake, type MistakeOrder, type WordMistakes } from '@/api/wordGroupRecord'
import { usePagedList } from '@/shared/controls/usePagedList'
import { readCurrentBook } from '@/shared/study/currentBook'
import type { TestedUnit } from './wipeOut'

/** The wrong words of a unit's tests or, without one, of the battles. */
export function useMistakes(unit?: TestedUnit) {
  const order = shallowRef<MistakeOrder>('1')

  function getData({ pageNum }: { pageNum: number }) {
    const query = { type: order.value, pageSize: 10, pageNum }
    if (unit) return getUserUnitWordMistake({ ...query, ...unit })
    return getPkUserWordMistake({ ...query, bookId: readCurrentBook().bookId ?? '' })
  }

  const groups = usePagedList<WordMistakes>(getData, {
    inTurn: true,
    isLast: ({ list, totalPage }, pageNum) => !list || pageNum >= (totalPage || 1),
    onError: console.error,
  })

  function changeOrder(chosen: MistakeOrder) {
    order.value = chosen
    return groups.restart()
  }

  return { groups, order, changeOrder }
}
