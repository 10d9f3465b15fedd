import { shallowRef } from 'vue'
import { getCachedUserId } from '@/api/student'
import { addRewardIntegral, findUserMedalVO, type UserMedal } from '@/api/studyCentre'
import { wordGroupReviewSubmit } from '@/api/userWordGroupReview'
import { wordUpSubmit } from '@/api/wordGroupRecord'
import { IN_BACKGROUND } from '@/http/http'
import { getStored, store } from '@/phone/storage'
import { pendingErrands } from '@/shared/errands/journal'

/*
 * The server reports a new medal only once, and pays its coins only when they are claimed. Until then, the medal is stored on the
 * phone, separately for each parent, and survives a sign-out.
 */

interface UnclaimedMedal extends UserMedal {
  /** The server did not pay the coins when the child last tried to collect them. */
  hasFailed?: boolean
}

const storageKey = () => `WAITING_MEDALS_${getCachedUserId() ?? ''}`
/** Makes `findUnclaimedMedal` reactive: the storage itself isn't. */
const changes = shallowRef(0)

const isMedal = (answer: unknown): answer is UserMedal => !!answer && typeof answer === 'object' && Object.keys(answer).length > 0

function readMedals(key: string): UnclaimedMedal[] {
  const stored = getStored(key)
  return Array.isArray(stored) ? stored.filter(isMedal) : []
}

function storeMedals(key: string, medals: UnclaimedMedal[]) {
  store(key, medals.length ? medals : undefined)
  changes.value++
}

/** How long a medal is hidden after the child has closed it. */
const POSTPONE_DURATION = 60 * 60_000
/** By medal: the time, as of `performance.now()`, until which it is hidden. */
const hiddenUntil = new Map<string, number>()
const medalKeyOf = ({ sort }: UserMedal) => `${storageKey()} ${sort}`

/** Returns the oldest medal whose coins were not claimed yet, without postponed ones. */
export function findUnclaimedMedal() {
  void changes.value
  return readMedals(storageKey()).find((medal) => performance.now() >= (hiddenUntil.get(medalKeyOf(medal)) ?? 0))
}

/** Hides a medal for a while, or until the app is started again. */
export function postponeMedal(medal: UserMedal) {
  hiddenUntil.set(medalKeyOf(medal), performance.now() + POSTPONE_DURATION)
  changes.value++
}

/** Set from the time when the child has finished a level or a review until the server has been asked for a new medal. */
const questionKey = (parentId = getCachedUserId()) => `ASKS_FOR_MEDAL_${parentId ?? ''}`

/** Call this when a level or a review is handed in: if its page is closed before the server has it, `fetchMissedMedal` asks later. */
export const expectMedal = (parentId?: number) => store(questionKey(parentId), true)

const isWorkPending = () => [wordUpSubmit, wordGroupReviewSubmit].some(({ url }) => pendingErrands(url).length)

/** Asks the server for a new medal, and stores it. */
export async function fetchNewMedal() {
  const [key, question] = [storageKey(), questionKey()]
  const isComplete = !isWorkPending()
  const answer = await findUserMedalVO(IN_BACKGROUND)
  const medals = readMedals(key)
  if (isMedal(answer) && !medals.some(({ sort }) => sort === answer.sort)) storeMedals(key, [...medals, answer])
  if (isComplete) store(question, undefined)
}

/** Asks for a new medal if finished work has reached the server since, and its page could not ask. */
export async function fetchMissedMedal() {
  if (getStored(questionKey()) && !isWorkPending()) await fetchNewMedal()
}

export const rewardOf = (medal: UserMedal) => Number(medal.reward) || 0

/** Collects the medal's coins, and removes it from the phone. If that fails, the medal stays, and can be postponed. */
export async function claimMedal(medal: UserMedal) {
  const key = storageKey()
  const isOther = ({ sort }: UserMedal) => sort !== medal.sort
  try {
    if (rewardOf(medal)) await addRewardIntegral(rewardOf(medal))
  } catch (error) {
    storeMedals(
      key,
      readMedals(key).map((one) => (isOther(one) ? one : { ...one, hasFailed: true })),
    )
    throw error
  }
  storeMedals(key, readMedals(key).filter(isOther))
}
