import { getCurrentScope, onScopeDispose } from 'vue'

type Handlers<Events> = { [Name in keyof Events]?: Set<Events[Name]> }

/** Typed events. A handler that is added during a component's setup is removed when the component is unmounted. */
export class Emitter<Events extends { [Name in keyof Events]: (...args: never[]) => unknown }> {
  private readonly handlers: Handlers<Events> = {}

  on<Name extends keyof Events>(name: Name, handler: Events[Name]) {
    const handlers = (this.handlers[name] ??= new Set())
    handlers.add(handler)
    const off = () => void handlers.delete(handler)
    if (getCurrentScope()) onScopeDispose(off)
    return off
  }

  has(name: keyof Events) {
    return (this.handlers[name]?.size ?? 0) > 0
  }

  /** Calls every handler, also if another one throws, and returns their results. */
  emit<Name extends keyof Events>(name: Name, ...args: Parameters<Events[Name]>) {
    return [...(this.handlers[name] ?? [])].map((handler) => this.call(name, handler, args))
  }

  /** Calls the handlers, the newest first, until one returns `true`. Returns whether one did. */
  offer<Name extends keyof Events>(name: Name, ...args: Parameters<Events[Name]>) {
    return [...(this.handlers[name] ?? [])].reverse().some((handler) => this.call(name, handler, args) === true)
  }

  private call<Name extends keyof Events>(name: Name, handler: Events[Name], args: Parameters<Events[Name]>) {
    try {
      return handler(...args) as ReturnType<Events[Name]>
    } catch (error) {
      console.error(`handler of "${String(name)}" failed`, error)
    }
  }
}
