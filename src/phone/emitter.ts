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
  emit<Name extends keyof Events>(name: Name, ...args: Parameters<Events[Name]>): ReturnType<Events[Name]>[] {
    const answers: ReturnType<Events[Name]>[] = []
    for (const handler of [...(this.handlers[name] ?? [])]) {
      try {
        answers.push(handler(...args) as ReturnType<Events[Name]>)
      } catch (error) {
        console.error(`handler of "${String(name)}" failed`, error)
      }
    }
    return answers
  }
}
