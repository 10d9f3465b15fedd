declare global {
  /**
   * Returns the timers, sockets, players and microphones that still run, each with the route of the page that was open at its start. What
   * a timer has started gets the route of that timer: a page's regular checks go on while another page covers it.
   */
  function leftovers(): { kind: string; route: string }[]
}

/** Defines `leftovers`, and replaces the browser's functions that start something. Runs in the browser before the app. */
export function watchLeftovers() {
  const started = new Map<unknown, { kind: string; route: string; isRunning: () => boolean }>()
  /** The route of the timer whose action is running. */
  let timerRoute: string | undefined
  const currentRoute = () => timerRoute ?? location.hash.slice('#/'.length).split('?')[0]!
  const record = (key: unknown, kind: string, isRunning = () => true) => started.set(key, { kind, route: currentRoute(), isRunning })
  globalThis.leftovers = () => [...started.values()].filter(({ isRunning }) => isRunning()).map(({ kind, route }) => ({ kind, route }))

  type Start = (action: (...values: unknown[]) => void, ...rest: unknown[]) => number
  const timers = window as unknown as Record<string, Start>
  for (const [start, stop, repeats] of [
    ['setTimeout', 'clearTimeout', false],
    ['setInterval', 'clearInterval', true],
    ['requestAnimationFrame', 'cancelAnimationFrame', false],
  ] as const) {
    // Timeouts and intervals share one sequence of ids. Animation frames have their own, which begins with the same numbers.
    const keyOf = (id: number) => (start === 'requestAnimationFrame' ? `frame ${id}` : id)
    const [begin, end] = [timers[start]!, window[stop]]
    timers[start] = (action, ...rest) => {
      const route = currentRoute()
      const run = (...values: unknown[]) => {
        if (!repeats) started.delete(keyOf(id))
        timerRoute = route
        try {
          action(...values)
        } finally {
          timerRoute = undefined
        }
      }
      const id = begin(run, ...rest)
      record(keyOf(id), start)
      return id
    }
    window[stop] = (id: unknown) => {
      started.delete(keyOf(Number(id)))
      end(Number(id))
    }
  }

  /** Records a thing by a weak reference. A normal one would keep it in memory, which would falsify the measured memory. */
  function watch<Thing extends object>(thing: Thing, kind: string, isRunning: (thing: Thing) => boolean) {
    const reference = new WeakRef(thing)
    record(reference, kind, () => !!reference.deref() && isRunning(reference.deref()!))
  }

  window.WebSocket = class extends WebSocket {
    constructor(...values: ConstructorParameters<typeof WebSocket>) {
      super(...values)
      watch(this, 'socket', ({ readyState }) => readyState <= WebSocket.OPEN)
    }
  }

  const { play } = HTMLMediaElement.prototype
  HTMLMediaElement.prototype.play = function () {
    watch(this, 'player', ({ paused }) => !paused)
    return play.call(this)
  }

  const { getUserMedia } = MediaDevices.prototype
  MediaDevices.prototype.getUserMedia = async function (constraints) {
    const stream = await getUserMedia.call(this, constraints)
    watch(stream, 'microphone', ({ active }) => active)
    return stream
  }
}
