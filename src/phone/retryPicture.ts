import type { Lifetime } from './lifetime'

/** The address that each `<img>` has last tried again, and after which delay. The delay doubles with each try. */
const delays = new WeakMap<HTMLImageElement, { src: string; ms: number }>()

/** Loads a picture again after an error, until it succeeds, `page` closes or the picture is no longer shown. */
export function retryPicture({ target }: Event, page: Lifetime) {
  if (!(target instanceof HTMLImageElement)) return
  const { src } = target
  const retry = () => {
    // The element may show another picture by now.
    if (target.isConnected && target.src === src) target.src = src
  }
  const last = delays.get(target)
  const ms = last?.src === src ? 2 * last.ms : 1000
  delays.set(target, { src, ms })
  if (navigator.onLine) page.after(ms, retry)
  else addEventListener('online', retry, { once: true })
}
