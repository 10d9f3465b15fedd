/*
 * Connects the browser's address and back button with the app. The app always stays on the last of its history entries: when the user
 * presses the browser's back button, `watchAddress` returns to this entry and calls `back`.
 */
interface Entry {
  /** 0 for the entry before the app, 1 for the app, and one more for each address that the user has typed since. */
  height: number
  url: string
  /** The parent to whom the page was shown. After a restart it opens only for the same parent. */
  owner?: unknown
}

const MAX_ADDRESS_LENGTH = 2000

const entryOf = (state: unknown) => (state && typeof state === 'object' && 'height' in state ? (state as Entry) : undefined)

/** On a desktop the app runs in an iframe: users see the address of the outer window. */
const visibleWindow = () => (window.parent === window ? window : window.parent)

const hashUrl = () => location.hash.replace(/^#\/?/, '')

let height = 1

/** Returns the page in the address, with its full query if the history entry has kept one that was too long for the address. */
export function startingUrl() {
  const known = entryOf(visibleWindow().history.state)?.url ?? entryOf(history.state)?.url
  const written = hashUrl()
  return known && (known === written || written === known.split('?')[0]) ? known : written
}

export const addressOwner = () => entryOf(history.state)?.owner

/** Writes `url` to the address. If nobody is signed in, `owner` is undefined, and an unchanged address keeps its previous owner. */
export function showAddress(url: string, owner?: unknown) {
  const address = '#/' + (url.length > MAX_ADDRESS_LENGTH ? url.split('?')[0] : url)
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
  // The browser's "forward" leads from another site to the app's first entry. Go on to its last one.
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
