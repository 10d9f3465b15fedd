import { shallowRef } from 'vue'
import { getCachedUserId } from '@/api/student'
import { addRewardIntegral, findUserMedalVO, type UserMedal } from '@/api/studyCentre'
import { getStored, store } from '@/phone/storage'

/*
 * The server reports a new medal only once, and pays its coins only when they are claimed. Until then, the medal is stored on the
 * phone, separately for each parent, and survives a sign-out.
 */

const storageKey = () => `WAITING_MEDALS_${getCachedUserId() ?? ''}`
/** Makes `findUnclaimedMedal` reactive: the storage itself isn't. */
const changes = shallowRef(0)

const isMedal = (answer: unknown): answer is UserMedal => !!answer && typeof answer === 'object' && Object.keys(answer).length > 0

function readMedals(key: string) {
  const stored = getStored(key)
  return Array.isArray(stored) ? stored.filter(isMedal) : []
}

function storeMedals(key: string, medals: UserMedal[]) {
  store(key, medals.length ? medals : undefined)
  changes.value++
}

const readOtherMedals = (medal: UserMedal, key: string) => readMedals(key).filter(({ sort }) => sort !== medal.sort)

/** How long a medal is hidden after the server has refused its coins. */
const POSTPONE_DURATION = 5 * 60_000
/** By medal: the time, as of `performance.now()`, until which it is hidden. */
const hiddenUntil = new Map<string, number>()
const medalKeyOf = ({ sort }: UserMedal) => `${storageKey()} ${sort}`

/** Returns the oldest medal whose coins were not claimed yet, without postponed ones. */
export function findUnclaimedMedal() {
  void changes.value
  return readMedals(storageKey()).find((medal) => performance.now() >= (hiddenUntil.get(medalKeyOf(medal)) ?? 0))
}

/** Hides a medal for a while, after the server has refused its coins. */
export function postponeMedal(medal: UserMedal) {
  hiddenUntil.set(medalKeyOf(medal), performance.now() + POSTPONE_DURATION)
  changes.value++
}

/** Asks the server for a new medal, and stores it. */
export async function fetchNewMedal() {
  const key = storageKey()
  const answer = await findUserMedalVO()
  if (isMedal(answer)) storeMedals(key, [...readOtherMedals(answer, key), answer])
}

export const rewardOf = (medal: UserMedal) => Number(medal.reward) || 0

/** Collects the medal's coins, and removes it from the phone. */
export async function claimMedal(medal: UserMedal) {
  const key = storageKey()
  if (rewardOf(medal)) await addRewardIntegral(rewardOf(medal))
  storeMedals(key, readOtherMedals(medal, key))
}
