import { shallowReactive, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'

const BETWEEN_TAPS = 1000
const AFTER_NAVIGATION = 500

/** Opens pages from the buttons beside the map, each once however often it is tapped. */
export function useSideButtons(enabled: () => boolean) {
  const page = usePage()
  const navigating = shallowRef(false)
  /** The pages whose buttons were tapped just now. */
  const resting = shallowReactive(new Set<string>())

  /** Whether the button that leads to `route` takes a tap. */
  const isOpen = (route: string) => enabled() && !navigating.value && !resting.has(route)

  async function openOnce(route: string, query: string) {
    if (!isOpen(route)) return false
    resting.add(route)
    page.after(BETWEEN_TAPS, () => resting.delete(route))
    navigating.value = true
    await page.open(`${route}?${query}`)
    page.after(AFTER_NAVIGATION, () => (navigating.value = false))
    return true
  }

  return { isOpen, openOnce }
}
