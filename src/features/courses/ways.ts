import { getOssImageUrl } from '@/http/hosts'
import type { Page } from '@/phone/pages'
import { ELEGANCE_LANDING_PATH } from '@/shared/account/inviter'
import { SHOW_COURSES } from '@/shared/courses/ways'
import { returnTo } from '@/shared/navigation/returnTo'

/* Navigation from the course pages to the orders and to other courses. */

export const ORDER_LIST_PATH = '/pkg-extra/order/index'

/** The picture with the QR code of the customer service. */
export const SERVICE_QR_CODE = getOssImageUrl('/images/shop/code.png')

/** Opens the order list in place of the current page. If that fails, opens it on top of the page. */
export async function goToOrders(page: Page<object>) {
  if (!(await returnTo(page, ORDER_LIST_PATH))) await page.open(ORDER_LIST_PATH)
}

export async function goBrowseOtherCourses(page: Page<object>) {
  const tab = (await page.switchTab(ELEGANCE_LANDING_PATH)) ?? (await page.relaunch(ELEGANCE_LANDING_PATH))
  tab?.channel.emit(SHOW_COURSES, undefined)
}
