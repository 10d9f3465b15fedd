import { getOssImageUrl } from '@/http/hosts'
import type { MemberRole } from '@/store/account'

export interface MenuEntry {
  label: string
  icon: string
  page: string
  /** "parent": guests must sign in before the page opens. "student": the parent must also have a student. */
  needs?: 'parent' | 'student'
}

const entry = (label: string, icon: string, page: string, needs?: MenuEntry['needs']): MenuEntry => ({
  label,
  icon: getOssImageUrl(`images/${icon}.png`),
  page,
  needs,
})

const ORDERS = entry('我的订单', 'me/myOrder', '/pkg-extra/order/index')
const BADGES = entry('我的徽章', 'me/myModel', '/pkg-extra/badge/index')
const INSTITUTION_COURSES = entry('机构课程', 'me/InstitutionalCourses', '/pkg-extra/institution-course/index', 'parent')
const SETTINGS = entry('设置', 'me/settings', '/pkg-extra/settings/index')

const APP_MENU = [
  ORDERS,
  entry('我的钱包', 'me/myWallet', '/pkg-extra/wallet/index'),
  entry('邀请好友', 'home/edfd29cd534b4ec1be8c3e9dd4efc1f2', '/pkg-extra/invite/index'),
  BADGES,
  entry('我的课程', 'me/MyCourses', '/pkg-extra/my-course/index', 'student'),
  INSTITUTION_COURSES,
  entry('入门须知', 'home/menu-introduction', '/pkg-extra/Introduction/index'),
  entry('点亮城市', 'home/menu-cities', '/pkg-extra/showcity/index'),
  entry('推荐排行', 'home/menu-ranking', '/pkg-extra/bangdan/recommended-leaderboard'),
  SETTINGS,
]
const BROWSER_MENU = [ORDERS, BADGES, SETTINGS]

/**
 * Returns the entries for a device and a parent's role. "机构课程", a list of commissions, is hidden from parents without a membership
 * (role 1), but not from signed-out users, who have no role.
 */
export function menuFor(deviceType: string, roleId?: MemberRole) {
  if (deviceType.startsWith('h5')) return BROWSER_MENU
  return Number(roleId) === 1 ? APP_MENU.filter((item) => item !== INSTITUTION_COURSES) : APP_MENU
}
