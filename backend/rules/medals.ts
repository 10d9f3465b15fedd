import type { MedalLadder, UserMedal } from '@/api/studyCentre'
import { Refusal } from '../refusal'
import { addParentFields, state, type Parent } from '../state'
import { grantCoins, totalOf } from './ledger'

interface Medals {
  /** Highest medal that was announced, and the medals whose reward was taken. */
  medals: { announced: number; claimed: number[] }
}

declare module '../state' {
  interface Parent extends Medals {}
}

addParentFields<Medals>(() => ({ medals: { announced: 0, claimed: [] } }))

/** The ladder, climbed by words learned. */
const medals = [
  { name: '启蒙学童', words: 0, reward: 10 },
  { name: '英勇小将', words: 100, reward: 30 },
  { name: '闪耀新星', words: 500, reward: 100 },
  { name: '无双先锋', words: 800, reward: 200 },
  { name: '非凡精英', words: 1200, reward: 500 },
  { name: '巅峰高手', words: 2400, reward: 1000 },
  { name: '超凡大师', words: 3500, reward: 1500 },
  { name: '无敌王牌', words: 5500, reward: 3000 },
  { name: '最强学霸', words: 7000, reward: 5000 },
  { name: '传奇荣耀', words: 10000, reward: 10000 },
].map((medal, index) => ({ ...medal, sort: index + 1 }))

const wordsOf = (parent: Parent) => totalOf(parent, 'newWords')
const heldBy = (parent: Parent) => medals.filter(({ words }) => words <= wordsOf(parent))

/** The highest medal that the parent holds. */
export function medalOf(parent: Parent) {
  const { sort, name } = heldBy(parent).at(-1)!
  return { sort, name }
}

/** The whole ladder, and how far the parent has climbed. */
export function medalLadder(parent: Parent): MedalLadder {
  const num = wordsOf(parent)
  const userMedalVOList = medals.map(({ name, sort, words, reward }) => ({
    ...{ name, sort, reward, num },
    unlockValue: words,
    unlockCondition: `学习${words}个单词`,
    status: Number(words <= num),
  }))
  return { name: medalOf(parent).name, num, userMedalVOList }
}

/** The next medal that was reached but not shown yet. It counts as shown from now on. */
export function announceMedal(parent: Parent): UserMedal | null {
  const medal = heldBy(parent).find(({ sort }) => sort > parent.medals.announced)
  if (!medal) return null
  parent.medals.announced = medal.sort
  const owners = state.parents.filter((other) => wordsOf(other) >= medal.words).length
  return {
    name: medal.name,
    sort: medal.sort,
    num: Math.max((medals[medal.sort]?.words ?? 0) - wordsOf(parent), 0),
    studyWord: wordsOf(parent),
    studySync: totalOf(parent, 'sentences'),
    aiStage: totalOf(parent, 'readings'),
    rate: Math.round((100 * owners) / state.parents.length),
    reward: medal.reward,
  }
}

/** Pays the reward of an announced medal, once. The app names the medal by its amount, and asks again when the reply was lost. */
export function claimReward(parent: Parent, amount: number) {
  const { announced, claimed } = parent.medals
  const medal = medals.find(({ sort, reward }) => reward === amount && sort <= announced)
  if (!medal) throw new Refusal('没有可领取的奖励')
  if (claimed.includes(medal.sort)) return
  claimed.push(medal.sort)
  grantCoins(parent, medal.reward, `勋章奖励：${medal.name}`)
}

/** Every medal held so far was shown and paid. */
export function demoMedals(parent: Parent) {
  parent.medals.announced = medalOf(parent).sort
  for (const { reward } of heldBy(parent)) claimReward(parent, reward)
}
