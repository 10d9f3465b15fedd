import { onScopeDispose } from 'vue'
import { usePage } from '@/phone/pages'
import { resolveErrands } from './outcomes'

/** The server may have been down and be back, which the phone does not notice. */
const CHECK_INTERVAL = 60_000

/** Runs `check` whenever the page is shown and, while it is visible, every minute and when the phone is online again. */
export function checkRegularly(check: () => unknown) {
  const page = usePage()
  const checkIfVisible = () => page.onTop.value && !page.hidden && check()
  page.onShow(check)
  let timer: ReturnType<typeof setTimeout>
  const checkLater = () =>
    (timer = setTimeout(() => {
      checkIfVisible()
      checkLater()
    }, CHECK_INTERVAL))
  checkLater()
  addEventListener('online', checkIfVisible)
  onScopeDispose(() => {
    clearTimeout(timer)
    removeEventListener('online', checkIfVisible)
  })
}

/**
 * Runs `reload` when a request that was pending turns out to have succeeded, for example after an outage. With `url`, only
 * for requests to it.
 */
export function onResolved(reload: () => unknown, url?: string) {
  const page = usePage()
  checkRegularly(async () => (await resolveErrands(url)) && page.alive && reload())
}
