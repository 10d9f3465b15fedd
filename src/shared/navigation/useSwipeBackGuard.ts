import { onScopeDispose } from 'vue'
import { deviceInfo } from '@/phone/device'
import { usePage } from '@/phone/pages'

interface GuardOptions {
  /** In a browser build, the browser's back counts as a swipe. */
  enableH5HistoryGuard?: boolean
  /** Least time between two calls of the handler, and after one has settled. */
  debounceMs?: number
  /** Pixels to the right. */
  minSwipeDistanceX?: number
  /** Pixels up or down. */
  maxSwipeDistanceY?: number
}

const pointOf = (touch?: Touch) => ({ x: touch?.clientX ?? touch?.pageX ?? 0, y: touch?.clientY ?? touch?.pageY ?? 0 })

/** A page that decides itself what going back means: a swipe to the right calls its `onGoBack`, once. */
export function useSwipeBackGuard(onGoBack: () => unknown, options: GuardOptions = {}) {
  const { enableH5HistoryGuard = true, debounceMs = 350, minSwipeDistanceX = 60, maxSwipeDistanceY = 50 } = options
  const browserPage = enableH5HistoryGuard && deviceInfo().build === 'h5' ? usePage() : undefined

  let active = false
  let start = { x: 0, y: 0 }
  let lastCall = -Infinity
  /** The call under way, until `debounceMs` after its end. */
  let call: object | undefined
  let stopListening: (() => void) | undefined

  async function trigger() {
    if (call || performance.now() - lastCall < debounceMs) return
    const mine = (call = {})
    lastCall = performance.now()
    try {
      await onGoBack()
    } catch {
      // The page's own affair.
    }
    setTimeout(() => {
      if (call === mine) call = undefined
    }, debounceMs)
  }

  function activate() {
    if (active) return
    active = true
    stopListening = browserPage?.onBackPress(() => {
      void trigger()
      return true
    })
  }

  function deactivate() {
    if (!active) return
    active = false
    call = undefined
    stopListening?.()
  }

  function onTouchStart(event: TouchEvent) {
    start = pointOf(event.touches[0] ?? event.changedTouches[0])
  }

  function onTouchEnd(event: TouchEvent) {
    if (!active) return
    const end = pointOf(event.changedTouches[0] ?? event.touches[0])
    if (end.x - start.x >= minSwipeDistanceX && Math.abs(end.y - start.y) <= maxSwipeDistanceY) void trigger()
  }

  onScopeDispose(deactivate)
  return { activate, deactivate, onTouchStart, onTouchEnd }
}
