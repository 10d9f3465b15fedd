import type { Page } from '@/phone/pages'
import { toast, type Toast } from '@/phone/screen'
import { backOrHome } from '@/shared/navigation/backOrHome'

/**
 * Shows a message and goes back after `after` milliseconds. If the user has closed the page before, does nothing more. `await` it inside
 * `useSubmitOnce`, so that the button stays disabled until the page closes.
 */
export async function toastThenBack(page: Page<object>, text: string, { after = 600, icon = 'success' as Toast['icon'], pages = 1 } = {}) {
  toast(text, { icon })
  await page.pause(after)
  await backOrHome(page, pages)
}
