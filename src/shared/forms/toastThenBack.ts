import type { Page } from '@/phone/pages'
import { toast, type Toast } from '@/phone/screen'
import { backOrHome } from '@/shared/navigation/backOrHome'

/**
 * Ends a form: says how it went and leaves a moment later, unless the parent has left by then.
 * Awaited in `useSubmitOnce`, it keeps the button dead until the page has gone.
 */
export async function toastThenBack(page: Page<object>, text: string, { after = 600, icon = 'success' as Toast['icon'], pages = 1 } = {}) {
  toast(text, { icon })
  await page.pause(after)
  await backOrHome(page, pages)
}
