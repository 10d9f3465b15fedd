import { shallowReactive, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'

/** How long a button ignores further taps. */
const TAP_COOLDOWN = 1000
/** How long all buttons stay disabled after another page was opened. */
const NAVIGATION_COOLDOWN = 500

/** Opens pages from the buttons of the map. A double tap opens only one page. */
export function useSideButtons(enabled: () => boolean) {
  const page = usePage()
  const navigating = shallowRef(false)
  /** The routes whose buttons were tapped just now. */
  const coolingDown = shallowReactive(new Set<string>())

  /** Whether the button that opens `route` is enabled. */
  const isEnabled = (route: string) => enabled() && !navigating.value && !coolingDown.has(route)

  async function openOnce(route: string, query: string) {
    if (!isEnabled(route)) return false
    coolingDown.add(route)
    page.after(TAP_COOLDOWN, () => coolingDown.delete(route))
    navigating.value = true
    await page.open(`${route}?${query}`)
    page.after(NAVIGATION_COOLDOWN, () => (navigating.value = false))
    return true
  }

  return { isEnabled, openOnce }
}
