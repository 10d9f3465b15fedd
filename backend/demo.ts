import { createHash } from 'node:crypto'
import { demoStudents } from './api/students'
import { avatarOf } from './media/pictures/content'
import { demoMedals } from './rules/medals'
import { demoMistakes } from './rules/mistakes'
import { demoReviews } from './rules/reviews'
import { demoSignIns } from './rules/signIns'
import { demoStudy } from './rules/study.demo'
import { newParent, state, type Parent } from './state'

export const DEMO_PHONE = '13800000000'
const DEMO_PASSWORD = 'lumetta1'

/** Each matter gives the demo parent a past; a later one may build on those before it. */
const PASTS: ((parent: Parent) => void)[] = [demoStudents, demoStudy, demoSignIns, demoReviews, demoMistakes, demoMedals]

/** A parent with weeks of Lumetta behind them. */
export function newDemoParent(phone: string) {
  const parent = newParent(phone)
  parent.password = createHash('md5').update(DEMO_PASSWORD).digest('hex')
  Object.assign(parent.profile, {
    name: '小满妈妈',
    nickname: '小满妈妈',
    imagePath: avatarOf(3),
    roleId: 2,
    viewStatus: 1,
    updateStatus: 1,
    ...{ province: '330000', city: '330100', area: '330106' },
    ...{ provinceName: '浙江省', cityName: '杭州市', areaName: '西湖区' },
    roleInfoVOList: [{ id: 5, name: '家长' }],
  })
  for (const givePast of PASTS) givePast(parent)
  parent.coinLog.sort((one, other) => one.time.localeCompare(other.time))
  return parent
}

/** The account that the README names. */
export function seedDemoParent() {
  if (!state.parents.some(({ phone }) => phone === DEMO_PHONE)) newDemoParent(DEMO_PHONE)
}
