import { demoStudents } from './api/students'
import { avatarOf } from './media/pictures/content'
import { demoAlbums } from './rules/albums/demo'
import { demoBattles } from './rules/battle/demo'
import { demoCourses } from './rules/courses/demo'
import { demoCommissions, demoLessons } from './rules/lessons/demo'
import { claimReachedMedals } from './rules/medals'
import { demoMistakes } from './rules/mistakes'
import { digestOf } from './rules/passwords'
import { demoRankings } from './rules/rankings/demo'
import { demoReading } from './rules/reading/demo'
import { demoRealName } from './rules/real-name/demo'
import { demoReviews } from './rules/reviews'
import { demoSentences } from './rules/sentences/demo'
import { demoShop, spreadCoinLog } from './rules/shop/demo'
import { demoSignIns } from './rules/signIns'
import { demoStudy } from './rules/study.demo'
import { demoTeam } from './rules/team/demo'
import { demoTrial } from './rules/trial/demo'
import { demoUnitTests } from './rules/unit-tests/demo'
import { demoWallet } from './rules/wallet/demo'
import { newParent, state, type Parent } from './state'

const DEMO_PHONE = '13800000000'
const SHAREHOLDER_PHONE = '13800000003'
const DEMO_PASSWORD = 'lumetta1'

/** Each function adds the demo data of one feature to a parent. The order matters: later ones build on the data of earlier ones. */
const DEMO_DATA: ((parent: Parent) => void)[] = [
  demoStudents,
  demoStudy,
  demoReviews,
  demoMistakes,
  demoUnitTests,
  demoSentences,
  demoReading,
  demoBattles,
  demoTrial,
  demoSignIns,
  claimReachedMedals,
  demoWallet,
  demoRealName,
  demoCourses,
  demoLessons,
  demoTeam,
  demoShop,
  demoRankings,
  demoAlbums,
]

/** Returns the profile of a parent who has seen the introductions, and chosen a region and a role. The app shows no dialogs about them. */
const completeProfile = () => ({
  viewStatus: 1,
  updateStatus: 1,
  ...{ province: '330000', city: '330100', area: '330106' },
  ...{ provinceName: '浙江省', cityName: '杭州市', areaName: '西湖区' },
  roleInfoVOList: [{ id: 5, name: '家长' }],
})

/** Adds a parent who has used the app for weeks. */
export function newDemoParent(phone: string) {
  const parent = newParent(phone)
  parent.password = digestOf(DEMO_PASSWORD)
  Object.assign(parent.profile, { name: '小满妈妈', nickname: '小满妈妈', imagePath: avatarOf(2), roleId: 2, ...completeProfile() })
  for (const addDemoData of DEMO_DATA) addDemoData(parent)
  spreadCoinLog(parent)
  return parent
}

/** Adds a three-star shareholder, who earns commissions on the lessons of the families that she has invited. */
export function newDemoShareholder(phone: string) {
  const parent = newParent(phone)
  parent.password = digestOf(DEMO_PASSWORD)
  Object.assign(parent.profile, { name: '周校长', nickname: '周校长', imagePath: avatarOf(8), roleId: 6, ...completeProfile() })
  demoCommissions(parent)
  return parent
}

/** Adds the demo accounts that the README lists, unless they exist already. */
export function addDemoAccounts() {
  const isMissing = (phone: string) => !state.parents.some((parent) => parent.phone === phone)
  if (isMissing(DEMO_PHONE)) newDemoParent(DEMO_PHONE)
  if (isMissing(SHAREHOLDER_PHONE)) newDemoShareholder(SHAREHOLDER_PHONE)
}
