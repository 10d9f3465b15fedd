import { getStored, removeStored, store } from '@/phone/storage'
import { pause } from '@/shared/time/pause'

/* Several windows may show the app at once. What one of them does for an entry of the journal, no other does meanwhile. */

/** Where the browser has no locks, a window says so often that it is still at work, in milliseconds ... */
const SIGN_OF_LIFE = 1000
/** ... and is taken for closed after such a silence. */
const SILENCE = 4000
const BETWEEN_LOOKS = 200

async function withoutLocks<Outcome>(name: string, work: () => Promise<Outcome>) {
  const sign = `AT_WORK ${name}`
  const isSilent = () => !(Math.abs(Date.now() - Number(getStored(sign))) < SILENCE)
  while (!isSilent()) await pause(BETWEEN_LOOKS)
  let timer: ReturnType<typeof setTimeout>
  function giveSign() {
    store(sign, Date.now())
    timer = setTimeout(giveSign, SIGN_OF_LIFE)
  }
  giveSign()
  try {
    return await work()
  } finally {
    clearTimeout(timer!)
    removeStored(sign)
  }
}

/** Runs `work` when nothing else does that bears the same name, in whichever window. */
export function alone<Outcome>(name: string, work: () => Promise<Outcome>): Promise<Outcome> {
  const locks = navigator.locks as LockManager | undefined
  return locks ? (locks.request(name, work) as Promise<Outcome>) : withoutLocks(name, work)
}
