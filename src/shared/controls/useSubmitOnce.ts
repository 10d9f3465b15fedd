import { shallowRef } from 'vue'

/**
 * Wraps the action of a button: further taps are ignored while it runs. `const save = useSubmitOnce(…)` gives `save()`, which runs the
 * action, and `save.busy`, whether it is running. If the action throws, the error is logged with `failureLabel`, and `save()` returns
 * undefined.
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
