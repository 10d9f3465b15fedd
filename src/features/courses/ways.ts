import { getOssImageUrl } from '@/http/hosts'
import type { Page } from '@/phone/pages'
import { ELEGANCE_LANDING_PATH } from '@/shared/account/inviter'
import { SHOW_COURSES } from '@/shared/courses/ways'
import { returnTo } from '@/shared/navigation/returnTo'

/* Where a buyer goes on from the course pages. */

export const ORDER_LIST_PATH = '/pkg-extra/order/index'

export const SERVICE_CODE = getOssImageUrl('/images/shop/code.png')

export async function leaveForOrders(page: Page<object>) {
  if (!(await returnTo(page, ORDER_LIST_PATH))) await page.open(ORDER_LIST_PATH)
}

export async function goBrowseOtherCourses(page: Page<object>) {
  const tab = (await page.switchTab(ELEGANCE_LANDING_PATH)) ?? (await page.relaunch(ELEGANCE_LANDING_PATH))
  tab?.channel.emit(SHOW_COURSES, undefined)
}
