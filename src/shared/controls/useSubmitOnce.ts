import { shallowRef } from 'vue'

/**
 * An action that runs once at a time, however often its button is tapped: `save()` runs it and
 * `save.busy` tells that it is running. A failed request has been told to the user; the button
 * works again, and the failure is logged under `failureLabel`.
 */
export function useSubmitOnce<Args extends unknown[], Result>(
  action: (...args: Args) => Promise<Result> | Result,
  failureLabel = 'submission failed',
) {
  const busy = shallowRef(false)

  async function submit(...args: Args): Promise<Result | undefined> {
    if (busy.value) return
    busy.value = true
    try {
      return await action(...args)
    } catch (error) {
      console.error(failureLabel, error)
    } finally {
      busy.value = false
    }
  }

  return Object.defineProperty(submit, 'busy', { get: () => busy.value }) as typeof submit & { readonly busy: boolean }
}
