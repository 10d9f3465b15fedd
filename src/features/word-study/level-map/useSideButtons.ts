import { usePage } from '@/phone/pages'

const BETWEEN_TAPS = 1000
const AFTER_NAVIGATION = 500

/** Opens pages from the buttons beside the map, each once however often it is tapped. */
export function useSideButtons(enabled: () => boolean) {
  const page = usePage()
  const acceptedAt = new Map<string, number>()
  let navigating = false

  return async (route: string, query: string) => {
    const now = Date.now()
    if (navigating || !enabled() || now - (acceptedAt.get(route) ?? 0) < BETWEEN_TAPS) return false
    acceptedAt.set(route, now)
    navigating = true
    await page.open(`${route}?${query}`)
    page.after(AFTER_NAVIGATION, () => (navigating = false))
    return true
  }
}
