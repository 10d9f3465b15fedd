import { shallowRef } from 'vue'
import { getCachedUserId } from '@/api/student'
import { addRewardIntegral, findUserMedalVO, type UserMedal } from '@/api/studyCentre'
import { getStored, store } from '@/phone/storage'

/*
 * The server tells of a medal only once, and its coins are paid only when they are claimed. So a
 * medal waits on the phone until then, whatever page is open when it comes, and over a logout.
 */

const shelfOfParent = () => `WAITING_MEDALS_${getCachedUserId() ?? ''}`
/** Storage tells nobody of a change. */
const changes = shallowRef(0)

const isMedal = (answer: unknown): answer is UserMedal => !!answer && typeof answer === 'object' && Object.keys(answer).length > 0

function medalsOn(shelf: string) {
  const stored = getStored(shelf)
  return Array.isArray(stored) ? stored.filter(isMedal) : []
}

function put(shelf: string, medals: UserMedal[]) {
  store(shelf, medals.length ? medals : undefined)
  changes.value++
}

const without = (medal: UserMedal, shelf: string) => medalsOn(shelf).filter(({ sort }) => sort !== medal.sort)

/** For how long a medal whose coins the server has refused keeps nobody from going on, in milliseconds. */
const PAUSE = 5 * 60_000
/** Until when, by medal. */
const pauses = new Map<string, number>()
const nameOf = ({ sort }: UserMedal) => `${shelfOfParent()} ${sort}`

/** The oldest medal whose coins were not taken yet. */
export function waitingMedal() {
  void changes.value
  return medalsOn(shelfOfParent()).find((medal) => performance.now() >= (pauses.get(nameOf(medal)) ?? 0))
}

/** The server may only have been busy: it is offered again later. */
export function putOffMedal(medal: UserMedal) {
  pauses.set(nameOf(medal), performance.now() + PAUSE)
  changes.value++
}

/** Asks whether a new medal was reached. */
export async function lookForMedal() {
  const shelf = shelfOfParent()
  const answer = await findUserMedalVO()
  if (isMedal(answer)) put(shelf, [...without(answer, shelf), answer])
}

export const rewardOf = (medal: UserMedal) => Number(medal.reward) || 0

/** Takes the medal's coins; it waits no longer. */
export async function claimMedal(medal: UserMedal) {
  const shelf = shelfOfParent()
  if (rewardOf(medal)) await addRewardIntegral(rewardOf(medal))
  put(shelf, without(medal, shelf))
}
