import { computed, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'
import { clockText } from '@/shared/time/clock'
import { useRestingClock } from '@/shared/time/useRestingClock'

/** Without a touch for so long, the child is somewhere else. */
const IDLE_TIMEOUT = 60_000

/** Counts the seconds that the child spends on the page. */
export function useStudyClock() {
  const seconds = shallowRef(0)
  let lastActivity = 0
  const touch = () => void (lastActivity = performance.now())
  const clock = useRestingClock(() => {
    if (performance.now() - lastActivity < IDLE_TIMEOUT) seconds.value++
  })

  function start() {
    touch()
    clock.start()
  }

  usePage().onShow(start)

  return {
    seconds,
    text: computed(() => clockText(seconds.value / 60, seconds.value % 60)),
    /** The child is there. */
    touch,
    /** Until `start`, or until the page shows again. */
    stop: clock.stop,
    start,
  }
}
