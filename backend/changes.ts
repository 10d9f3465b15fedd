/*
 * Notes what the rules change in the state, so that an answer waits for these pieces to be written and not for
 * the whole. To the rules the state is a plain object; behind it, a Proxy sees each change on its way.
 */

/** Where a piece stands: a field of a parent, an entry of another record, or a whole list. */
export type Path = readonly string[]
/** A piece as it is now; without a value it is gone. */
export type Change = [path: Path] | [path: Path, value: unknown]

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null

/** The plain object behind each watched one. */
const plainOf = new WeakMap<object, object>()

/** What the rules store is kept plain, also when they put it together from watched parts. */
function plain(value: unknown): unknown {
  if (!isObject(value)) return value
  const known = plainOf.get(value)
  if (known) return known
  for (const [key, part] of Object.entries(value)) if (isObject(part)) (value as Record<string, unknown>)[key] = plain(part)
  return value
}

/** Lists are pieces as a whole, since their entries move; parents keep their places. */
function isTakenApart(path: Path, container: object) {
  if (path[0] === 'parents') return path.length < 3
  return path.length === 0 || (path.length === 1 && !Array.isArray(container))
}

/** `container`, which stands at `path`, with an eye on every change in it. */
function watch<Container extends object>(container: Container, path: Path, beforeChange: (piece: Path) => void): Container {
  const isApart = isTakenApart(path, container)
  const pieceAt = (key: string | symbol) => (isApart ? [...path, String(key)] : path)
  const watched = new WeakMap<object, object>()

  function show<Part extends object>(part: Part) {
    const proxy = new Proxy(part, handler) as Part
    plainOf.set(proxy, part)
    watched.set(part, proxy)
    return proxy
  }
  const handler: ProxyHandler<object> = {
    get(target, key) {
      const value: unknown = Reflect.get(target, key)
      if (!isObject(value)) return value
      const known = watched.get(value)
      if (known) return known
      if (!isApart) return show(value)
      const piece = watch(value, pieceAt(key), beforeChange)
      watched.set(value, piece)
      return piece
    },
    set(target, key, value) {
      if (Reflect.get(target, key) !== value) beforeChange(pieceAt(key))
      return Reflect.set(target, key, plain(value))
    },
    deleteProperty(target, key) {
      beforeChange(pieceAt(key))
      return Reflect.deleteProperty(target, key)
    },
  }
  return show(container)
}

type Container = Record<string, unknown>

const containerOf = (root: object, path: Path) => path.slice(0, -1).reduce((part, key) => part[key] as Container, root as Container)
const read = (root: object, path: Path) => containerOf(root, path)[path.at(-1)!]

export function apply(root: object, [path, ...value]: Change) {
  const container = containerOf(root, path)
  const key = path.at(-1)!
  if (value.length) container[key] = value[0]
  else if (Array.isArray(container)) container.length = Number(key)
  else delete container[key]
}

const changeOf = (path: Path, value: unknown): Change => (value === undefined ? [path] : [path, value])

/** `root` under watch, what has changed in it since the last `settle`, and the way back to how it was then. */
export function watchChanges<Root extends object>(root: Root) {
  /** Each changed piece as it was before, in JSON. */
  const before = new Map<string, { path: Path; piece: string }>()

  return {
    watched: watch(root, [], (path) => {
      const place = path.join('\n')
      if (!before.has(place)) before.set(place, { path, piece: JSON.stringify(changeOf(path, read(root, path))) })
    }),
    changes: () => [...before.values()].map(({ path }) => changeOf(path, read(root, path))),
    settle: () => before.clear(),
    undo() {
      for (const { piece } of [...before.values()].reverse()) apply(root, JSON.parse(piece) as Change)
      before.clear()
    },
  }
}
