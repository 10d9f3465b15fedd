import { onScopeDispose } from 'vue'
import { usePage } from '@/phone/pages'
import { settleErrands } from './outcomes'

/** A server may be back without the phone noticing. */
const EVERY = 60_000

/** Runs `look` whenever the page shows, when the network is back while it does, and now and then. */
export function onBack(look: () => unknown) {
  const page = usePage()
  const lookIfShown = () => page.onTop.value && !page.hidden && look()
  page.onShow(look)
  let timer: ReturnType<typeof setTimeout>
  const lookLater = () =>
    (timer = setTimeout(() => {
      lookIfShown()
      lookLater()
    }, EVERY))
  lookLater()
  addEventListener('online', lookIfShown)
  onScopeDispose(() => {
    clearTimeout(timer)
    removeEventListener('online', lookIfShown)
  })
}

/**
 * Runs `show` when something that was left before its outcome was known turns out to have counted, with `url` only
 * for what was sent there.
 */
export function onSettled(show: () => unknown, url?: string) {
  const page = usePage()
  onBack(async () => (await settleErrands(url)) && page.alive && show())
}
