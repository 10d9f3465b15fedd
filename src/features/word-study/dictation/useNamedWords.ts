import { selectUserWordGroupReviewByBookId, wordGroupReviewUp } from '@/api/userWordGroupReview'
import { usePage } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { levelWithWords, openWithWords, readStoredWords } from '@/shared/study/storedWords'
import { ifThere, wordsOfLevel, type LevelIds } from '../levels'
import { isDue } from '../review/reviewBooks'

export interface DictationQuery {
  bookId: string
  groupId: string
  unitId: string
  level?: string
  /** Given by the review list. */
  isdialog?: string
}

async function wordsOfReview({ bookId, groupId }: LevelIds) {
  const days = (await selectUserWordGroupReviewByBookId({ bookId })) ?? []
  const due = days.filter((day) => isDue(day)).flatMap(({ reviewVOList }) => reviewVOList)
  const review = due.find((group) => group.groupId === Number(groupId))
  return review && wordGroupReviewUp({ phoneticCategory: '1', reviewId: review.id })
}

/**
 * The level or review that the page's address names. Its opener has stored the words; for a page without one,
 * as after a link, they are looked up, and the page opens anew with them.
 */
export function useNamedWords() {
  const page = usePage<DictationQuery>()
  const { query } = page

  function ifNamed(record: unknown) {
    const session = levelWithWords(record)
    const isNamed = !query.groupId || (Number(session?.groupId) === Number(query.groupId) && !session?.reviewId === !query.isdialog)
    return isNamed ? session : undefined
  }

  const session = ifNamed(readStoredWords())
  if (session || !query.groupId) return { session }

  const search = useRecord(async () => {
    const found = ifNamed(await ifThere<unknown>(query.isdialog ? wordsOfReview(query) : wordsOfLevel(query)))
    if (found) await openWithWords(page, 'replace', `/${page.fullPath}`, found)
  })
  page.onShow(search.restart)
  return { search }
}
