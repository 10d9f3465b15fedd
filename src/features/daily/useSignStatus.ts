import { ref } from 'vue'
import { getSignStatus, type SignStatus } from '@/api/parent'

const emptyStatus = (): Omit<SignStatus, 'cumulative'> => ({ signedToday: false, signedYesterday: false, effectiveDay: 0, continuous: 0 })

/** Loads the status of the daily sign-in, which pages pass to `SigninDialog`. */
export function useSignStatus() {
  const signStatus = ref(emptyStatus())
  /** Number of the latest request. */
  let latest = 0

  /** If several requests overlap, only the latest one counts. A failed request changes nothing. */
  async function loadSignStatus() {
    const request = ++latest
    const answer = (await getSignStatus().catch(() => 'failed' as const)) as 'failed' | (SignStatus & { data?: SignStatus }) | null
    if (request !== latest || answer === 'failed') return
    const status = answer?.data ?? answer
    signStatus.value = status
      ? {
          signedToday: !!status.signedToday,
          signedYesterday: status.signedYesterday,
          effectiveDay: status.effectiveDay || 0,
          continuous: status.continuous || 0,
        }
      : emptyStatus()
  }

  /** Called when the parent has signed out. If a request is pending, its answer is ignored. */
  function clearSignStatus() {
    latest++
    signStatus.value = emptyStatus()
  }

  return { signStatus, loadSignStatus, clearSignStatus }
}
