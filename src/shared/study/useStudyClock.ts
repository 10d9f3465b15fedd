import { computed, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'
import { formatClock } from '@/shared/time/clock'
import { useVisibleTimer } from '@/shared/time/useVisibleTimer'

/** The clock stops if the child has not touched the screen for this time. */
const IDLE_TIMEOUT = 60_000

/** Counts the seconds that the child studies on the page. Starts when the page shows. */
export function useStudyClock() {
  const seconds = shallowRef(0)
  let lastActivity = 0
  const touch = () => void (lastActivity = performance.now())
  const clock = useVisibleTimer(() => {
    if (performance.now() - lastActivity < IDLE_TIMEOUT) seconds.value++
  })

  function start() {
    touch()
    clock.start()
  }

  usePage().onShow(start)

  return {
    seconds,
    text: computed(() => formatClock(seconds.value / 60, seconds.value % 60)),
    /** Call this whenever the child touches the screen. */
    touch,
    /** Stops the clock until `start` is called or the page shows again. */
    stop: clock.stop,
    start,
  }
}
