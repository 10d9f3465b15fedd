import { onScopeDispose } from 'vue'
import { usePage } from '@/phone/pages'
import { settleErrands } from './outbox'

/** Runs `look` whenever the page shows, and when the network is back while it does. */
export function onBack(look: () => unknown) {
  const page = usePage()
  const lookIfShown = () => page.onTop.value && look()
  page.onShow(look)
  addEventListener('online', lookIfShown)
  onScopeDispose(() => removeEventListener('online', lookIfShown))
}

/**
 * Runs `show` when something that was left before its outcome was known turns out to have counted, with `url` only
 * for what was sent there.
 */
export function onSettled(show: () => unknown, url?: string) {
  const page = usePage()
  onBack(async () => (await settleErrands(url)) && page.alive && show())
}
