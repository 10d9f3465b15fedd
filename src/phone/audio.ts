import { Emitter } from './emitter'

interface AudioEvents {
  play: () => void
  pause: () => void
  ended: () => void
  error: (error: { errMsg: string }) => void
  /** At least every 250 ms while a sound plays. */
  timeUpdate: (seconds: number) => void
}

const TICK = 200
/** A sound that doesn't start, or go on, within this time counts as failed. */
const LOAD_TIMEOUT = 15000

/** Plays one sound. Several players can play at once. After `destroy` a player is silent and emits no more events. */
export class AudioPlayer {
  readonly events = new Emitter<AudioEvents>()
  private readonly element = new Audio()
  private ticking: ReturnType<typeof setInterval> | undefined
  private waiting: ReturnType<typeof setTimeout> | undefined
  /** Prevents a second `error` event: the browser reports one failure in several ways. */
  private failed = false

  constructor(src = '') {
    this.element.preservesPitch = true
    this.element.onwaiting = () => this.wait()
    this.element.onplaying = () => clearTimeout(this.waiting)
    this.element.onplay = () => {
      this.wait()
      this.ticking ??= setInterval(() => this.events.emit('timeUpdate', this.element.currentTime), TICK)
      this.events.emit('play')
    }
    this.element.onpause = () => {
      this.rest()
      this.events.emit('pause')
    }
    this.element.onended = () => {
      this.rest()
      this.events.emit('ended')
    }
    this.element.onerror = () => this.fail(this.element.error?.message || 'the sound could not be loaded')
    if (src) this.src = src
  }

  get src() {
    return this.element.src
  }
  set src(address: string) {
    this.element.src = address
  }
  get loop() {
    return this.element.loop
  }
  set loop(loop: boolean) {
    this.element.loop = loop
  }
  /** The speed of playing. It doesn't change the pitch. */
  get rate() {
    return this.element.playbackRate
  }
  set rate(rate: number) {
    this.element.defaultPlaybackRate = rate
    this.element.playbackRate = rate
  }
  get volume() {
    return this.element.volume
  }
  set volume(volume: number) {
    this.element.volume = volume
  }
  get currentTime() {
    return this.element.currentTime
  }
  get duration() {
    return this.element.duration || 0
  }
  get paused() {
    return this.element.paused
  }

  play() {
    this.failed = false
    this.element.play().catch((error: Error) => {
      // `pause` or a new `src` aborted the start. That is no failure.
      if (error.name !== 'AbortError') this.fail(error.message)
    })
  }

  pause() {
    this.element.pause()
  }

  seek(seconds: number) {
    this.element.currentTime = seconds
  }

  stop() {
    this.element.pause()
    if (this.element.readyState) this.element.currentTime = 0
  }

  destroy() {
    this.rest()
    this.failed = true
    const { element } = this
    element.onwaiting = element.onplaying = element.onplay = element.onpause = element.onended = element.onerror = null
    element.pause()
    element.removeAttribute('src')
    element.load()
  }

  private wait() {
    clearTimeout(this.waiting)
    this.waiting = setTimeout(() => this.fail('the sound does not arrive'), LOAD_TIMEOUT)
  }

  private rest() {
    clearTimeout(this.waiting)
    clearInterval(this.ticking)
    this.ticking = undefined
  }

  private fail(errMsg: string) {
    this.rest()
    if (this.failed) return
    this.failed = true
    this.events.emit('error', { errMsg })
  }
}
