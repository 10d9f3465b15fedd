/*
 * The browser's address and its back button. The app lives on the upper of two history entries;
 * a press on "back" lands on the lower one, is reported, and the app returns to the upper one.
 */
type Place = 'below' | 'page'
interface Entry {
  place: Place
  url: string
}

const LONGEST_ADDRESS = 2000

const entryOf = (state: unknown) => (state && typeof state === 'object' && 'place' in state ? (state as Entry) : undefined)

/** The drawn phone sits in a frame; the address that people see is its parent's. */
const visibleWindow = () => (window.parent === window ? window : window.parent)

const hashUrl = () => location.hash.replace(/^#\/?/, '')

/** The page that the address asks for: exactly as it was opened when that is known. */
export function startingUrl() {
  const known = entryOf(visibleWindow().history.state)?.url ?? entryOf(history.state)?.url
  const written = hashUrl()
  return known && (known === written || written === known.split('?')[0]) ? known : written
}

export function showAddress(url: string) {
  const address = '#/' + (url.length > LONGEST_ADDRESS ? url.split('?')[0] : url)
  history.replaceState({ place: 'page', url } satisfies Entry, '', address)
  if (visibleWindow() !== window) visibleWindow().history.replaceState({ place: 'page', url } satisfies Entry, '', address)
}

export function leaveApp() {
  history.go(-2)
}

export function watchAddress(on: { back: () => void; visit: (url: string) => void }) {
  if (entryOf(history.state)?.place !== 'page') {
    history.replaceState({ place: 'below', url: '' } satisfies Entry, '')
    history.pushState({ place: 'page', url: '' } satisfies Entry, '')
  }
  let pressed = false
  window.addEventListener('popstate', (event) => {
    const entry = entryOf(event.state)
    if (entry?.place === 'below') {
      pressed = true
      history.forward()
    } else if (!entry) {
      on.visit(hashUrl())
    } else if (pressed) {
      pressed = false
      on.back()
    }
  })
}
