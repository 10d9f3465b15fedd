import { onScopeDispose, shallowReactive } from 'vue'
import { getStored, removeStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

/**
 * Seconds until a button works again. They are counted by the clock, so they go on while the page
 * is hidden; they end with the page, unless `storedAs` names where the end time is kept for its
 * next visit.
 */
export function useCountdown(seconds = 60, { storedAs = '' } = {}) {
  let end = 0
  let ticking: ReturnType<typeof setInterval> | undefined

  const countdown = shallowReactive({
    /** 0 when the button may be used. */
    left: 0,
    start(from = seconds) {
      const until = Date.now() + from * 1000
      if (storedAs) storeForParent(storedAs, until)
      run(until, from)
    },
    stop() {
      run(0, 0)
    },
  })

  function run(until: number, longest: number) {
    end = until
    countdown.left = longest
    clearInterval(ticking)
    ticking = setInterval(tick, 1000)
    tick()
  }

  function tick() {
    const now = Date.now()
    // Nobody waits longer because the phone's clock was set back.
    end = Math.min(end, now + countdown.left * 1000)
    // Signing out removes the stored time, and with it the wait.
    const until = storedAs ? Math.min(end, Number(getStored(storedAs)) || 0) : end
    countdown.left = Math.max(0, Math.ceil((until - now) / 1000))
    if (countdown.left) return
    clearInterval(ticking)
    if (storedAs) removeStored(storedAs)
  }

  const stored = storedAs ? Number(getStored(storedAs)) : 0
  if (stored > 0) run(stored, seconds)
  onScopeDispose(() => clearInterval(ticking))
  return countdown
}
