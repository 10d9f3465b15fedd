import { getCurrentScope, onScopeDispose } from 'vue'

type Handlers<Events> = { [Name in keyof Events]?: Set<Events[Name]> }

/** Typed events. A handler added while a component is set up leaves with that component. */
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

  /** Calls every handler, whatever happens in the others, and gives their answers. */
  emit<Name extends keyof Events>(name: Name, ...args: Parameters<Events[Name]>) {
    return [...(this.handlers[name] ?? [])].map((handler) => this.call(name, handler, args))
  }

  /** Asks the handlers, the newest first, until one takes the event with `true`. */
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
