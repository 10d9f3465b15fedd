import { computed, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'
import { clockText } from '@/shared/time/clock'

/** Without a touch for so long, the child is somewhere else. */
const IDLE_TIMEOUT = 60_000

/** Counts the seconds that the child spends on the page. */
export function useStudyClock() {
  const page = usePage()
  const seconds = shallowRef(0)
  let lastActivity = 0
  let ticking: ReturnType<typeof setInterval> | undefined

  const touch = () => void (lastActivity = Date.now())
  const stop = () => clearInterval(ticking)

  function start() {
    touch()
    stop()
    ticking = page.every(1000, () => {
      if (Date.now() - lastActivity < IDLE_TIMEOUT) seconds.value++
    })
  }

  page.onShow(start)
  page.onHide(stop)

  return {
    seconds,
    text: computed(() => clockText(seconds.value / 60, seconds.value % 60)),
    /** The child is there. */
    touch,
    /** Until `start`, or until the page shows again. */
    stop,
    start,
  }
}
