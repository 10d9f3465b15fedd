import { onScopeDispose } from 'vue'
import { usePage } from '@/phone/pages'

/** Calls `tick` every second from `start` to `stop`, but for the time in which nobody sees the page. */
export function useRestingClock(tick: () => void) {
  const page = usePage()
  let isRunning = false
  let ticking: ReturnType<typeof page.every>

  function wind() {
    clearInterval(ticking)
    if (isRunning && !page.hidden) ticking = page.every(1000, tick)
  }

  function start() {
    isRunning = true
    wind()
  }

  function stop() {
    isRunning = false
    wind()
  }

  page.onShow(wind)
  page.onHide(wind)
  onScopeDispose(stop)

  return { start, stop }
}
