import { ref } from 'vue'
import { getSignStatus, type SignStatus } from '@/api/parent'

const nothingSigned = (): Omit<SignStatus, 'cumulative'> => ({ signedToday: false, signedYesterday: false, effectiveDay: 0, continuous: 0 })

/** The daily sign-in as pages hand it to the sign-in dialog. */
export function useSignStatus() {
  const signStatus = ref(nothingSigned())
  let latest = 0

  /** Of overlapping loads the last one counts. A failed one changes nothing. */
  async function loadSignStatus() {
    const load = ++latest
    const answer = (await getSignStatus().catch(() => 'failed' as const)) as 'failed' | (SignStatus & { data?: SignStatus }) | null
    if (load !== latest || answer === 'failed') return
    const status = answer?.data ?? answer
    signStatus.value = status
      ? {
          signedToday: !!status.signedToday,
          signedYesterday: status.signedYesterday,
          effectiveDay: status.effectiveDay || 0,
          continuous: status.continuous || 0,
        }
      : nothingSigned()
  }

  /** The parent has signed out: an answer on its way is theirs, too. */
  function forgetSignStatus() {
    latest++
    signStatus.value = nothingSigned()
  }

  return { signStatus, loadSignStatus, forgetSignStatus }
}
