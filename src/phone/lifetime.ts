type Timer = ReturnType<typeof setTimeout>

/**
 * Owns what a page starts: its timers, players and sockets. They all stop when the lifetime ends, so that a closed page can't
 * do anything.
 */
export class Lifetime {
  alive = true
  private readonly endings = new Set<() => void>()

  /** Runs `ending` when this lifetime ends, or at once if it has. Returns a function that cancels this. */
  atEnd(ending: () => void) {
    if (!this.alive) {
      ending()
      return () => {}
    }
    this.endings.add(ending)
    return () => void this.endings.delete(ending)
  }

  /** Runs `action` once after `ms`, unless this lifetime has ended by then. */
  after(ms: number, action: () => void): Timer | undefined {
    if (!this.alive) return
    const timer = setTimeout(() => {
      forget()
      action()
    }, ms)
    const forget = this.atEnd(() => clearTimeout(timer))
    return timer
  }

  /** Runs `action` every `ms` until cleared or until this lifetime ends. */
  every(ms: number, action: () => void): Timer | undefined {
    if (!this.alive) return
    const timer = setInterval(action, ms)
    this.atEnd(() => clearInterval(timer))
    return timer
  }

  /** Resolves after `ms`. Never resolves if this lifetime ends before. */
  pause(ms: number) {
    return new Promise<void>((resolve) => this.after(ms, resolve))
  }

  end() {
    if (!this.alive) return
    this.alive = false
    for (const ending of [...this.endings]) ending()
    this.endings.clear()
  }
}
