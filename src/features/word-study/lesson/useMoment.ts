import { ref } from 'vue'
import type { Lifetime } from '@/phone/lifetime'

export type Result = 'right' | 'wrong'

/** An answer's result that shows for a moment; the next one takes its place. */
export function useMoment(owner: Lifetime) {
  const result = ref<Result>()
  let hiding: ReturnType<typeof setTimeout> | undefined

  function show(right: boolean, ms = 1000) {
    clearTimeout(hiding)
    result.value = right ? 'right' : 'wrong'
    hiding = owner.after(ms, () => (result.value = undefined))
  }
  return { result, show }
}
