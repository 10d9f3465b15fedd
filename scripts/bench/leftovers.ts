declare global {
  /** What is still running, each with the page that was on top when it began. */
  function leftovers(): { kind: string; route: string }[]
}

/** Runs in the browser before the app, and keeps book of every timer, socket, player and microphone. */
export function watchLeftovers() {
  const started = new Map<unknown, { kind: string; route: string; runs: () => boolean }>()
  const note = (key: unknown, kind: string, runs = () => true) =>
    started.set(key, { kind, route: location.hash.slice('#/'.length).split('?')[0]!, runs })
  globalThis.leftovers = () => [...started.values()].filter(({ runs }) => runs()).map(({ kind, route }) => ({ kind, route }))

  type Start = (action: (...values: unknown[]) => void, ...rest: unknown[]) => number
  const timers = window as unknown as Record<string, Start>
  for (const [start, stop, repeats] of [
    ['setTimeout', 'clearTimeout', false],
    ['setInterval', 'clearInterval', true],
    ['requestAnimationFrame', 'cancelAnimationFrame', false],
  ] as const) {
    // Timeouts and intervals share their numbers.
    const keyOf = (id: number) => (start === 'requestAnimationFrame' ? `frame ${id}` : id)
    const [begin, end] = [timers[start]!, window[stop]]
    timers[start] = (action, ...rest) => {
      const run = (...values: unknown[]) => {
        if (!repeats) started.delete(keyOf(id))
        action(...values)
      }
      const id = begin(run, ...rest)
      note(keyOf(id), start)
      return id
    }
    window[stop] = (id: unknown) => {
      started.delete(keyOf(Number(id)))
      end(Number(id))
    }
  }

  /** Held weakly: the book must not keep alive what the app has let go. */
  function watch<Thing extends object>(thing: Thing, kind: string, runs: (thing: Thing) => boolean) {
    const held = new WeakRef(thing)
    note(held, kind, () => !!held.deref() && runs(held.deref()!))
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
  MediaDevices.prototype.getUserMedia = async function (wishes) {
    const stream = await getUserMedia.call(this, wishes)
    watch(stream, 'microphone', ({ active }) => active)
    return stream
  }
}
