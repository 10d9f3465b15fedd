import { onScopeDispose } from 'vue'
import { usePage } from '@/phone/pages'
import { resolveErrands } from './outcomes'

/** Regular checks are needed because the phone gets no event when a server that was down is available again. */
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
 * Runs `reload` when a pending errand turns out to have succeeded, or stored progress has arrived, for example after an outage. With
 * `url`, only for requests sent there.
 */
export function onResolved(reload: () => unknown, url?: string) {
  const page = usePage()
  checkRegularly(async () => (await resolveErrands(url)) && page.alive && reload())
}
