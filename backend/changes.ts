/*
 * Records which parts of the state have changed, so that only these parts are written to the disk, and not the whole
 * state. The rules change the state like a plain object; a Proxy around it notices every change.
 *
 * A part is the smallest unit that is written: a field of a parent, as in ["parents", "3", "coins"], an entry of
 * another record, as in ["tokens", "5f1c…"], or a whole list.
 */

/** The keys that lead from the state to a part. */
export type Path = readonly string[]
/** The new value of a part. Without a value, the part was deleted. */
export type Change = [path: Path] | [path: Path, value: unknown]

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null

/** The plain object behind each proxy. */
const plainObjects = new WeakMap<object, object>()

/** Replaces proxies by their plain objects, also within a value: the rules may build a new object from parts of the state. */
function withoutProxies(value: unknown): unknown {
  if (!isObject(value)) return value
  const plainObject = plainObjects.get(value)
  if (plainObject) return plainObject
  for (const [key, field] of Object.entries(value)) if (isObject(field)) (value as Record<string, unknown>)[key] = withoutProxies(field)
  return value
}

/**
 * Each change is saved as a new value for one part of the state, such as the coins of a parent. Returns whether the fields of the container
 * at `path` are such parts. Otherwise the whole container is one part: a list, for example, as its entries move when one is removed. The
 * list of parents is an exception, as parents are never removed.
 */
function isSplit(path: Path, container: object) {
  if (path[0] === 'parents') return path.length < 3
  return path.length === 0 || (path.length === 1 && !Array.isArray(container))
}

/** Returns a proxy of `container` that calls `beforeChange` with the path of the part that is about to change. */
function watch<Container extends object>(container: Container, path: Path, beforeChange: (path: Path) => void): Container {
  const hasParts = isSplit(path, container)
  const partPathOf = (key: string | symbol) => (hasParts ? [...path, String(key)] : path)
  const proxies = new WeakMap<object, object>()

  function createProxy<Target extends object>(target: Target) {
    const proxy = new Proxy(target, handler) as Target
    plainObjects.set(proxy, target)
    proxies.set(target, proxy)
    return proxy
  }
  const handler: ProxyHandler<object> = {
    get(target, key) {
      const value: unknown = Reflect.get(target, key)
      if (!isObject(value)) return value
      const known = proxies.get(value)
      if (known) return known
      if (!hasParts) return createProxy(value)
      const proxy = watch(value, partPathOf(key), beforeChange)
      proxies.set(value, proxy)
      return proxy
    },
    set(target, key, value) {
      if (Reflect.get(target, key) !== value) beforeChange(partPathOf(key))
      return Reflect.set(target, key, withoutProxies(value))
    },
    deleteProperty(target, key) {
      beforeChange(partPathOf(key))
      return Reflect.deleteProperty(target, key)
    },
  }
  return createProxy(container)
}

type Container = Record<string, unknown>

const containerOf = (root: object, path: Path) =>
  path.slice(0, -1).reduce((container, key) => container[key] as Container, root as Container)
const valueAt = (root: object, path: Path) => containerOf(root, path)[path.at(-1)!]

/** Sets or deletes a part. Only the last entry of a list can be deleted. */
export function applyChange(root: object, [path, ...value]: Change) {
  const container = containerOf(root, path)
  const key = path.at(-1)!
  if (value.length) container[key] = value[0]
  else if (Array.isArray(container)) container.length = Number(key)
  else delete container[key]
}

const changeOf = (path: Path, value: unknown): Change => (value === undefined ? [path] : [path, value])

/** Watches `root`: changes that are made through `watched` can be listed, and undone until `markSaved` is called. */
export function watchChanges<Root extends object>(root: Root) {
  /** By path: how to restore each changed part. In JSON, as the part itself goes on changing. */
  const originals = new Map<string, { path: Path; original: string }>()

  return {
    watched: watch(root, [], (path) => {
      const id = path.join('\n')
      if (!originals.has(id)) originals.set(id, { path, original: JSON.stringify(changeOf(path, valueAt(root, path))) })
    }),
    changes: () => [...originals.values()].map(({ path }) => changeOf(path, valueAt(root, path))),
    markSaved: () => originals.clear(),
    undo() {
      for (const { original } of [...originals.values()].reverse()) applyChange(root, JSON.parse(original) as Change)
      originals.clear()
    },
  }
}
