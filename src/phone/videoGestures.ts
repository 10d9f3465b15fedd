import { shallowRef } from 'vue'
import { DOUBLE_TAP } from './secondTap'

/** How far a finger may move during a tap, in pixels. */
const TAP_TOLERANCE = 10
/** Height of the browser's controls, in pixels. Drags that begin there are ignored: some browsers report them to the page, too. */
const CONTROLS_HEIGHT = 48

/**
 * Handles the gestures on a video's picture: a double tap calls `toggle`, and a sideways drag seeks when it ends. The
 * picture's width stands for the whole video, as the progress bar's does.
 */
export function useVideoGestures(video: () => HTMLVideoElement | null, toggle: () => void) {
  /** The time to which the current drag leads, in seconds. */
  const seekTime = shallowRef<number>()
  let start: { x: number; y: number; time: number } | undefined
  let lastTap = -Infinity
  /** Whether the last touch was a gesture. If so, the browser must not act on it, too: a double tap would jump by 10 seconds. */
  let isGesture = false

  function begin({ isPrimary, clientX: x, clientY: y }: PointerEvent) {
    const element = video()
    if (!isPrimary || !element) return
    isGesture = false
    start = y < element.getBoundingClientRect().bottom - CONTROLS_HEIGHT ? { x, y, time: element.currentTime } : undefined
  }

  function move({ isPrimary, buttons, clientX, clientY, pointerId, currentTarget }: PointerEvent) {
    const element = video()
    // Without buttons, the mouse was released outside the video.
    if (!isPrimary || !buttons || !start || !element) return
    const dx = clientX - start.x
    if (seekTime.value === undefined) {
      const dy = clientY - start.y
      if (Math.hypot(dx, dy) < TAP_TOLERANCE) return
      if (Math.abs(dx) < Math.abs(dy) || !Number.isFinite(element.duration)) return cancel()
      // The drag may begin on a button that disappears meanwhile.
      ;(currentTarget as HTMLElement).setPointerCapture(pointerId)
    }
    seekTime.value = Math.min(element.duration, Math.max(0, start.time + (dx / element.clientWidth) * element.duration))
  }

  function end({ isPrimary, pointerType, timeStamp, target }: PointerEvent) {
    const element = video()
    if (!isPrimary || !start || !element) return
    if (seekTime.value !== undefined) {
      element.currentTime = seekTime.value
      isGesture = true
    } else if (pointerType !== 'mouse' && target === element) {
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
