import { shallowRef } from 'vue'
import { DOUBLE_TAP } from './secondTap'

/** Pixels that a finger may slip during a tap. */
const SLIP = 10
/** Height of the browser's progress bar. Some browsers report touches on their controls to the page, others don't. */
const BAR_HEIGHT = 48

/**
 * Handles the gestures on a video's picture: a double tap calls `toggle`, and a sideways drag seeks when it ends. The
 * picture's width stands for the whole video, as the progress bar's does.
 */
export function useVideoGestures(video: () => HTMLVideoElement | null, toggle: () => void) {
  /** The time to which the present drag leads, in seconds. */
  const seekTime = shallowRef<number>()
  let start: { x: number; y: number; time: number } | undefined
  let lastTap = -Infinity
  /** The touch was a gesture. The browser must not act on it, too: at a double tap, it jumps by 10 seconds. */
  let isGesture = false

  function begin({ isPrimary, clientX: x, clientY: y }: PointerEvent) {
    const element = video()
    if (!isPrimary || !element) return
    isGesture = false
    start = y < element.getBoundingClientRect().bottom - BAR_HEIGHT ? { x, y, time: element.currentTime } : undefined
  }

  function move({ isPrimary, buttons, clientX, clientY, pointerId, currentTarget }: PointerEvent) {
    const element = video()
    // Without buttons, the mouse was released outside the video.
    if (!isPrimary || !buttons || !start || !element) return
    const way = clientX - start.x
    if (seekTime.value === undefined) {
      const rise = clientY - start.y
      if (Math.hypot(way, rise) < SLIP) return
      if (Math.abs(way) < Math.abs(rise) || !Number.isFinite(element.duration)) return cancel()
      // The drag may begin on a button that disappears meanwhile.
      ;(currentTarget as HTMLElement).setPointerCapture(pointerId)
    }
    seekTime.value = Math.min(element.duration, Math.max(0, start.time + (way / element.clientWidth) * element.duration))
  }

  function end({ isPrimary, pointerType, timeStamp, target: hit }: PointerEvent) {
    const element = video()
    if (!isPrimary || !start || !element) return
    if (seekTime.value !== undefined) {
      element.currentTime = seekTime.value
      isGesture = true
    } else if (pointerType !== 'mouse' && hit === element) {
      isGesture = timeStamp - lastTap < DOUBLE_TAP
      lastTap = isGesture ? -Infinity : timeStamp
      if (isGesture) toggle()
    }
    cancel()
  }

  function cancel() {
    start = undefined
    seekTime.value = undefined
  }

  const listeners = {
    pointerdown: begin,
    pointermove: move,
    pointerup: end,
    pointercancel: cancel,
    touchend: (touch: TouchEvent) => isGesture && touch.cancelable && touch.preventDefault(),
  }
  return { seekTime, listeners }
}
