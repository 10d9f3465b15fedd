import { selectUserWordGroupReviewByBookId, wordGroupReviewUp } from '@/api/userWordGroupReview'
import { usePage } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { openWithWords, readStoredWords, toLevelWithWords } from '@/shared/study/storedWords'
import { fetchLevelWords, undefinedIfRefused, type LevelIds } from '../levels'
import { isDue } from '../review/reviewBooks'

export interface DictationQuery {
  bookId: string
  groupId: string
  unitId: string
  level?: string
  /** Only when the words of a review are dictated. */
  isdialog?: string
}

/** Loads the words of this level's review that is due today. */
async function fetchReviewWords({ bookId, groupId }: LevelIds) {
  const days = (await selectUserWordGroupReviewByBookId({ bookId })) ?? []
  const due = days.filter((day) => isDue(day)).flatMap(({ reviewVOList }) => reviewVOList)
  const review = due.find((group) => group.groupId === Number(groupId))
  return review && wordGroupReviewUp({ phoneticCategory: '1', reviewId: review.id })
}

/**
 * Returns the stored words if they belong to the level or review in the page's address. Otherwise a link has opened the page: then
 * `search` loads them, stores them and opens the page again.
 */
export function useDictationWords() {
  const page = usePage<DictationQuery>()
  const { query } = page

  function checkRecord(record: unknown) {
    const session = toLevelWithWords(record)
    // The words of a review may lack the id of their level.
    const groupId = session?.groupId || (session?.reviewId && query.groupId)
    const isRequested = !query.groupId || (Number(groupId) === Number(query.groupId) && !session?.reviewId === !query.isdialog)
    return isRequested ? session : undefined
  }

  const session = checkRecord(readStoredWords())
  if (session || !query.groupId) return { session }

  const search = useRecord(async () => {
    const found = checkRecord(await undefinedIfRefused<unknown>(query.isdialog ? fetchReviewWords(query) : fetchLevelWords(query)))
    if (found) await openWithWords(page, 'replace', `/${page.fullPath}`, found)
  })
  page.onShow(search.restart)
  return { search }
}
