/*
 * The browser's address and its back button. The app lives on the highest of its history entries;
 * a press on "back" lands on a lower one, is reported, and the app returns to the highest.
 */
interface Entry {
  /** 0 below the app, 1 the app, one more for each address that was typed in since. */
  height: number
  url: string
  /** The parent to whom it was shown: what it holds is theirs, also when the app is opened again. */
  owner?: unknown
}

const LONGEST_ADDRESS = 2000

const entryOf = (state: unknown) => (state && typeof state === 'object' && 'height' in state ? (state as Entry) : undefined)

/** The drawn phone sits in a frame; the address that people see is its parent's. */
const visibleWindow = () => (window.parent === window ? window : window.parent)

const hashUrl = () => location.hash.replace(/^#\/?/, '')

let height = 1

/** The page that the address asks for: exactly as it was opened when that is known. */
export function startingUrl() {
  const known = entryOf(visibleWindow().history.state)?.url ?? entryOf(history.state)?.url
  const written = hashUrl()
  return known && (known === written || written === known.split('?')[0]) ? known : written
}

export const addressOwner = () => entryOf(history.state)?.owner

/** Without an `owner`, while nobody is signed in, the same address remains whose it was. */
export function showAddress(url: string, owner?: unknown) {
  const address = '#/' + (url.length > LONGEST_ADDRESS ? url.split('?')[0] : url)
  const before = entryOf(history.state)
  const entry: Entry = { height, url, owner: owner ?? (before?.url === url ? before.owner : undefined) }
  for (const shown of new Set([window, visibleWindow()])) shown.history.replaceState(entry, '', address)
}

export function leaveApp() {
  history.go(-height - 1)
}

export function watchAddress(on: { back: () => void; visit: (url: string) => void }) {
  height = entryOf(history.state)?.height || 1
  if (!entryOf(history.state)?.height) {
    history.replaceState({ height: 0, url: '' } satisfies Entry, '')
    history.pushState({ height, url: '' } satisfies Entry, '')
  }
  // Back from another site by the browser's "forward", the app stands on its lowest entry.
  window.addEventListener('pageshow', () => {
    const entry = entryOf(history.state)
    if (entry && entry.height < height) history.go(height - entry.height)
  })
  let pressed = false
  window.addEventListener('popstate', (event) => {
    const entry = entryOf(event.state)
    if (!entry) {
      height++
      on.visit(hashUrl())
    } else if (entry.height < height) {
      pressed = true
      history.go(height - entry.height)
    } else if (pressed) {
      pressed = false
      on.back()
    }
  })
}
