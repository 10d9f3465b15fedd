import { onScopeDispose } from 'vue'
import { usePage } from '@/phone/pages'
import { settleErrands } from './outbox'

/**
 * Runs `show` when something that was left before its outcome was known turns out to have counted, with `url` only
 * for what was sent there. It is looked for whenever the page shows, and when the network is back.
 */
export function onSettled(show: () => unknown, url?: string) {
  const page = usePage()
  const look = async () => (await settleErrands(url)) && page.alive && show()
  page.onShow(look)
  addEventListener('online', look)
  onScopeDispose(() => removeEventListener('online', look))
}
