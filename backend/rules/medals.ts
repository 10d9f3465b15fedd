import type { MedalLadder, UserMedal } from '@/api/studyCentre'
import { Refusal } from '../refusal'
import { addParentFields, state, type Parent } from '../state'
import { grantCoins, totalOf } from './ledger'

interface Medals {
  /** `announced` is the `sort` of the highest medal that the app has shown. `claimed` lists the medals whose reward was paid. */
  medals: { announced: number; claimed: number[] }
}

declare module '../state' {
  interface Parent extends Medals {}
}

addParentFields<Medals>(() => ({ medals: { announced: 0, claimed: [] } }))

/** `words` is the number of learned words that a medal requires. */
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

const learnedWordsOf = (parent: Parent) => totalOf(parent, 'newWords')
const medalsReachedBy = (parent: Parent) => medals.filter(({ words }) => words <= learnedWordsOf(parent))

/** Returns the highest medal reached. */
export function medalOf(parent: Parent) {
  const { sort, name } = medalsReachedBy(parent).at(-1)!
  return { sort, name }
}

export function medalLadder(parent: Parent): MedalLadder {
  const num = learnedWordsOf(parent)
  const userMedalVOList = medals.map(({ name, sort, words, reward }) => ({
    ...{ name, sort, reward, num },
    unlockValue: words,
    unlockCondition: `学习${words}个单词`,
    status: Number(words <= num),
  }))
  return { name: medalOf(parent).name, num, userMedalVOList }
}

/** Returns the lowest medal that was reached but not shown yet, or null, and marks it as shown. */
export function announceMedal(parent: Parent): UserMedal | null {
  const medal = medalsReachedBy(parent).find(({ sort }) => sort > parent.medals.announced)
  if (!medal) return null
  parent.medals.announced = medal.sort
  const owners = state.parents.filter((other) => learnedWordsOf(other) >= medal.words).length
  return {
    name: medal.name,
    sort: medal.sort,
    num: Math.max((medals[medal.sort]?.words ?? 0) - learnedWordsOf(parent), 0),
    studyWord: learnedWordsOf(parent),
    studySync: totalOf(parent, 'sentences'),
    aiStage: totalOf(parent, 'readings'),
    rate: Math.round((100 * owners) / state.parents.length),
    reward: medal.reward,
  }
}

/**
 * Pays the reward of a shown medal. The app sends only the reward's amount, which differs for each medal. If it asks again, because
 * the reply was lost, nothing is paid.
 */
export function claimReward(parent: Parent, amount: number) {
  const { announced, claimed } = parent.medals
  const medal = medals.find(({ sort, reward }) => reward === amount && sort <= announced)
  if (!medal) throw new Refusal('没有可领取的奖励')
  if (claimed.includes(medal.sort)) return
  claimed.push(medal.sort)
  grantCoins(parent, medal.reward, `勋章奖励：${medal.name}`)
}

/** Marks all medals reached so far as shown, and pays their rewards. */
export function claimReachedMedals(parent: Parent) {
  parent.medals.announced = medalOf(parent).sort
  for (const { reward } of medalsReachedBy(parent)) claimReward(parent, reward)
}
