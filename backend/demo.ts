import { createHash } from 'node:crypto'
import { books, groupsOf, type Book, type WordGroup } from './content'
import { addDays, addStudy, grantCoins, today } from './rules/ledger'
import { avatarOf } from './media/pictures/content'
import { claimReward, medalOf } from './rules/medals'
import { groupOf, progressIn } from './rules/progress'
import { signStatusOn } from './rules/signIns'
import { newParent, nextId, state, type Parent } from './state'
import { finishReview } from './rules/reviews'
import { finishDictation, finishLevel } from './rules/study'

export const DEMO_PHONE = '13800000000'
const DEMO_PASSWORD = 'lumetta1'

/** Days of study, counted back from today, and how many levels each brought. */
const HISTORY = [
  [23, 2],
  [22, 1],
  [20, 2],
  [19, 1],
  [17, 2],
  [16, 2],
  [14, 1],
  [13, 2],
  [11, 2],
  [9, 2],
  [8, 1],
  [6, 2],
  [4, 1],
  [3, 2],
  [2, 1],
  [1, 1],
] as const

/** The account that the README names: weeks of study, a review due today, a missed one, later ones. */
export function seedDemoParent() {
  if (state.parents.some(({ phone }) => phone === DEMO_PHONE)) return
  const parent = newParent(DEMO_PHONE)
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
  parent.students = [
    { id: nextId(), name: '林小满', phone: DEMO_PHONE, formal: true, isDefault: true },
    { id: nextId(), name: '林小川', phone: '13800000001', formal: true, isDefault: false },
    { id: nextId(), name: '陈朵朵', phone: '13800000002', formal: false, isDefault: false },
  ]

  // One textbook is done, the child is well into the next.
  const [done, current] = books as [Book, Book]
  parent.bookId = current.id
  parent.shelf = [current.id, done.id]
  const next = studyUntilNow(parent, [...groupsOf(done), ...groupsOf(current)])
  progressIn(parent, current.id).groupId = next.id
  for (const book of [done, current]) passTests(parent, book)
  reviewOnTime(parent)
  signInOnStudyDays(parent)

  parent.medals.announced = medalOf(parent).sort
  for (const reward of [10, 30]) claimReward(parent, reward)

  const mistakes = groupsOf(current)[0]!.words.slice(0, 3)
  parent.mistakes.battle = mistakes.map(({ id }) => ({ wordId: id, time: `${addDays(today(), -2)} 19:30:00` }))
}

/** Levels in their order; answers the one that comes next. */
function studyUntilNow(parent: Parent, levels: WordGroup[]) {
  let place = 0
  for (const [ago, count] of HISTORY) {
    const day = addDays(today(), -ago)
    for (const level of levels.slice(place, place + count)) {
      const missed = place++ % 4 === 2 ? 1 : 0
      finishLevel(parent, level, 150 + level.words.length * 12, day)
      finishDictation(parent, level, { star: 3 - missed, seconds: 60 + level.words.length * 10 }, day)
      grantCoins(parent, level.words.length - missed, '单词听写', day)
    }
    if (ago % 3 === 0) addStudy(parent, { seconds: 240, sentences: 6 }, day)
  }
  return levels[place]!
}

/** Whoever has studied all levels of a unit has passed its tests, too. */
function passTests(parent: Parent, book: Book) {
  const progress = progressIn(parent, book.id)
  for (const { id, groups } of book.units) {
    if (groups.every((group) => progress.groups[group.id]?.star)) progress.units[id] = { sound: true, dictation: true, chinese: true }
  }
}

/** All reviews were done on their days, but for one that was missed yesterday. */
function reviewOnTime(parent: Parent) {
  const yesterday = addDays(today(), -1)
  const past = parent.reviews.filter(({ day }) => day < today())
  const missed = past.findLast(({ day }) => day === yesterday)
  for (const review of past) {
    const words = groupOf(review.groupId).words.length
    if (review !== missed) finishReview(parent, review, { seconds: words * 12, words }, review.day)
  }
}

function signInOnStudyDays(parent: Parent) {
  for (const [ago] of HISTORY) {
    const day = addDays(today(), -ago)
    parent.signIns.push(day)
    grantCoins(parent, signStatusOn(day, parent.signIns).effectiveDay, '每日签到', day)
  }
  parent.coinLog.sort((one, other) => one.time.localeCompare(other.time))
}
