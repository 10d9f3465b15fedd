import { onScopeDispose } from 'vue'
import { deviceInfo } from '@/phone/device'
import { usePage } from '@/phone/pages'

interface GuardOptions {
  /** In the browser build, the browser's back button calls the handler, too. */
  enableH5HistoryGuard?: boolean
  /** Further swipes are ignored while the handler runs, and for this time after it has finished. */
  debounceMs?: number
  /** In pixels. */
  minSwipeDistanceX?: number
  /** In pixels. */
  maxSwipeDistanceY?: number
}

const pointOf = (touch?: Touch) => ({ x: touch?.clientX ?? touch?.pageX ?? 0, y: touch?.clientY ?? touch?.pageY ?? 0 })

/**
 * Calls `onGoBack` when the user swipes to the right, for pages that must do something before they close. The page must pass on its touch
 * events and call `activate`.
 */
export function useSwipeBackGuard(onGoBack: () => unknown, options: GuardOptions = {}) {
  const { enableH5HistoryGuard = true, debounceMs = 350, minSwipeDistanceX = 60, maxSwipeDistanceY = 50 } = options
  const browserPage = enableH5HistoryGuard && deviceInfo().build === 'h5' ? usePage() : undefined

  let isActive = false
  let start = { x: 0, y: 0 }
  let lastCall = -Infinity
  /** Identifies the current call of the handler, until `debounceMs` after its end. */
  let currentCall: object | undefined
  let stopListening: (() => void) | undefined

  async function trigger() {
    if (currentCall || performance.now() - lastCall < debounceMs) return
    const call = (currentCall = {})
    lastCall = performance.now()
    try {
      await onGoBack()
    } catch {
      // `onGoBack` must report its errors itself.
    }
    setTimeout(() => {
      if (currentCall === call) currentCall = undefined
    }, debounceMs)
  }

  function activate() {
    if (isActive) return
    isActive = true
    stopListening = browserPage?.onBackPress(() => {
      void trigger()
      return true
    })
  }

  function deactivate() {
    if (!isActive) return
    isActive = false
    currentCall = undefined
    stopListening?.()
  }

  function onTouchStart(event: TouchEvent) {
    start = pointOf(event.touches[0] ?? event.changedTouches[0])
  }

  function onTouchEnd(event: TouchEvent) {
    if (!isActive) return
    const end = pointOf(event.changedTouches[0] ?? event.touches[0])
    if (end.x - start.x >= minSwipeDistanceX && Math.abs(end.y - start.y) <= maxSwipeDistanceY) void trigger()
  }

  onScopeDispose(deactivate)
  return { activate, deactivate, onTouchStart, onTouchEnd }
}
