/** How long each picture has waited last: ever longer, as it may be missing for good. */
const waits = new WeakMap<HTMLImageElement, number>()

/** Hears of every picture that could not be loaded, and asks for it again as long as it is shown. */
export function retryPicture({ target }: Event) {
  if (!(target instanceof HTMLImageElement)) return
  const { src } = target
  const again = () => {
    // Another one may stand in its place.
    if (target.isConnected && target.src === src) target.src = src
  }
  const wait = 2 * (waits.get(target) ?? 500)
  waits.set(target, wait)
  if (navigator.onLine) setTimeout(again, wait)
  else addEventListener('online', again, { once: true })
}
