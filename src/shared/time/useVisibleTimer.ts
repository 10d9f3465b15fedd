import { onScopeDispose } from 'vue'
import { usePage } from '@/phone/pages'

/** A timer that calls `tick` every second. It pauses while another page or app covers the page. */
export function useVisibleTimer(tick: () => void) {
  const page = usePage()
  let isRunning = false
  let interval: ReturnType<typeof page.every>

  function update() {
    clearInterval(interval)
    if (isRunning && !page.hidden) interval = page.every(1000, tick)
  }

  function start() {
    isRunning = true
    update()
  }

  function stop() {
    isRunning = false
    update()
  }

  page.onShow(update)
  page.onHide(update)
  onScopeDispose(stop)

  return { start, stop }
}
