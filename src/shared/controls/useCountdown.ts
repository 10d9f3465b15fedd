import { onScopeDispose, shallowReactive } from 'vue'
import { getStored, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

/**
 * Counts the seconds until a button can be used again, also while the page is hidden. With a `storageKey`, the countdown goes on
 * when the page is closed and opened again.
 */
export function useCountdown(seconds = 60, { storageKey = '' } = {}) {
  let end = 0
  let ticking: ReturnType<typeof setInterval> | undefined

  const countdown = shallowReactive({
    /** The seconds left; 0 if the button can be used. */
    left: 0,
    start(from = seconds) {
      const endTime = Date.now() + from * 1000
      if (storageKey) storeForParent(storageKey, endTime)
      run(endTime, from)
    },
    stop() {
      run(0, 0)
    },
  })

  function run(endTime: number, maxSeconds: number) {
    end = endTime
    countdown.left = maxSeconds
    clearInterval(ticking)
    ticking = setInterval(tick, 1000)
    tick()
  }

  function tick() {
    const now = Date.now()
    // If the phone's clock was set back, the countdown must not become longer.
    end = Math.min(end, now + countdown.left * 1000)
    // Signing out removes the stored time: the countdown ends.
    const endTime = storageKey ? Math.min(end, Number(getStored(storageKey)) || 0) : end
    countdown.left = Math.max(0, Math.ceil((endTime - now) / 1000))
    if (countdown.left) return
    clearInterval(ticking)
    if (storageKey) removeStored(storageKey)
  }

  const storedEnd = storageKey ? Number(getStored(storageKey)) : 0
  if (storedEnd > 0) run(storedEnd, seconds)
  onScopeDispose(() => clearInterval(ticking))
  return countdown
}
