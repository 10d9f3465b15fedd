import { shallowRef } from 'vue'
import { getPkUserWordMistake } from '@/api/pk'
import { getUserUnitWordMistake, type MistakeOrder, type WordMistakes } from '@/api/wordGroupRecord'
import { usePagedList } from '@/shared/controls/usePagedList'
import { findCurrentBook } from '@/shared/study/currentBook'
import { wipedOut, type TestedUnit } from '@/shared/study/mistakes'
import { without } from './wipeOut'

/** The wrong words of a unit's tests or, without one, of the battles. */
export function useMistakes(unit?: TestedUnit) {
  const order = shallowRef<MistakeOrder>('1')

  async function ask(pageNum: number) {
    const query = { type: order.value, pageSize: 10, pageNum }
    if (unit) return getUserUnitWordMistake({ ...query, ...unit })
    const { bookId = '' } = await findCurrentBook()
    return getPkUserWordMistake({ ...query, bookId })
  }

  async function getData({ pageNum }: { pageNum: number }) {
    const gone = wipedOut(unit)
    const answer = await ask(pageNum)
    return gone.size && answer.list ? { ...answer, list: without(gone, answer.list) } : answer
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
