/** The picture that each place has waited for last, and how long: ever longer, as it may be missing for good. */
const waits = new WeakMap<HTMLImageElement, { src: string; ms: number }>()

/** Hears of every picture that could not be loaded, and asks for it again as long as it is shown. */
export function retryPicture({ target }: Event) {
  if (!(target instanceof HTMLImageElement)) return
  const { src } = target
  const again = () => {
    // Another one may stand in its place.
    if (target.isConnected && target.src === src) target.src = src
  }
  const last = waits.get(target)
  const ms = last?.src === src ? 2 * last.ms : 1000
  waits.set(target, { src, ms })
  if (navigator.onLine) setTimeout(again, ms)
  else addEventListener('online', again, { once: true })
}
