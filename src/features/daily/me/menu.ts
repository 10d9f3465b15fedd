import { getOssImageUrl } from '@/http/hosts'

export interface MenuEntry {
  label: string
  icon: string
  page: string
  /** Whom the page needs; the others ask for sign-in themselves. */
  needs?: 'parent' | 'student'
}

const entry = (label: string, icon: string, page: string, needs?: MenuEntry['needs']): MenuEntry => ({
  label,
  icon: getOssImageUrl(`images/${icon}.png`),
  page: `/pkg-extra/${page}`,
  needs,
})

const ORDERS = entry('我的订单', 'me/myOrder', 'order/index')
const BADGES = entry('我的徽章', 'me/myModel', 'badge/index')
const SETTINGS = entry('设置', 'me/settings', 'settings/index')

const APP_MENU = [
  ORDERS,
  entry('我的钱包', 'me/myWallet', 'wallet/index'),
  entry('邀请好友', 'home/edfd29cd534b4ec1be8c3e9dd4efc1f2', 'invite/index'),
  BADGES,
  entry('我的课程', 'me/MyCourses', 'my-course/index', 'student'),
  entry('机构课程', 'me/InstitutionalCourses', 'institution-course/index', 'parent'),
  entry('入门须知', 'home/menu-introduction', 'Introduction/index'),
  entry('点亮城市', 'home/menu-cities', 'showcity/index'),
  entry('推荐排行', 'home/menu-ranking', 'bangdan/recommended-leaderboard'),
  SETTINGS,
]
const BROWSER_MENU = [ORDERS, BADGES, SETTINGS]

export const menuFor = (deviceType: string) => (deviceType.startsWith('h5') ? BROWSER_MENU : APP_MENU)
