import { ref } from 'vue'
import type { Lifetime } from '@/phone/lifetime'

export type Result = 'right' | 'wrong'

/** The result of an answer, which disappears after a moment. */
export function useBriefResult(owner: Lifetime) {
  const result = ref<Result>()
  let hiding: ReturnType<typeof setTimeout> | undefined

  function show(right: boolean, ms = 1000) {
    clearTimeout(hiding)
    result.value = right ? 'right' : 'wrong'
    hiding = owner.after(ms, () => (result.value = undefined))
  }
  return { result, show }
}
