import type { Lifetime } from './lifetime'

/** The picture that each `<img>` has last waited for, and how long: the wait doubles each time, as the picture may not exist. */
const waits = new WeakMap<HTMLImageElement, { src: string; ms: number }>()

/** Loads a picture of `page` again that has failed to load, as long as it is shown. */
export function retryPicture({ target }: Event, page: Lifetime) {
  if (!(target instanceof HTMLImageElement)) return
  const { src } = target
  const retry = () => {
    // Meanwhile the element may show another picture.
    if (target.isConnected && target.src === src) target.src = src
  }
  const last = waits.get(target)
  const ms = last?.src === src ? 2 * last.ms : 1000
  waits.set(target, { src, ms })
  if (navigator.onLine) page.after(ms, retry)
  else addEventListener('online', retry, { once: true })
}
