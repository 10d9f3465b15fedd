import type { MedalLevel } from '@/api/studyCentre'
import { getOssImageUrl } from '@/http/hosts'
import type { UserProfile } from '@/store/account'

export const badgePicture = (name: string) => getOssImageUrl(`/images/me/badge/${name}.png`)

/** Returns the address of the medal's large picture. Levels count from 1, the pictures from 0. */
export const largeMedal = (level: number) => badgePicture(`detail/model-${level - 1}`)

/* The page with all medals */

export interface MedalProgress {
  name?: string
  num?: number | null
  userMedalVOList?: Partial<MedalLevel>[]
}

/** The colours of the text and the progress bar, by level. They match the medal. */
const THEMES = [
  { text: '#7d4212', fill: '#e8a468' },
  { text: '#7f3d0a', fill: '#e2934a' },
  { text: '#3f5068', fill: '#8fa3bd' },
  { text: '#1c5088', fill: '#5f9ad8' },
  { text: '#704a00', fill: '#ffc12b' },
  { text: '#784400', fill: '#ffab12' },
  { text: '#5231ab', fill: '#a98bf5' },
  { text: '#991f40', fill: '#f5748f' },
  { text: '#075c52', fill: '#2fbfa9' },
  { text: '#98280a', fill: '#ff7d2e' },
]

/**
 * Returns the length of the progress bar, in per cent. All learned words count, also those below the current level: between the levels
 * at 100 and 500 words, 300 words fill 75 %.
 */
function progressOf(words: number, current?: Partial<MedalLevel>, next?: Partial<MedalLevel>) {
  if (!current) return 0
  if (!next) return 100
  return Math.min((words * 100) / Math.max(1, (next.unlockValue ?? 0) - (current.unlockValue ?? 0)), 100)
}

function cellOf({ sort, name, unlockCondition = '', reward = 0, status }: Partial<MedalLevel>, position: number) {
  const level = sort || position + 1
  const isUnlocked = status === 1
  const picture = badgePicture(`model-${level - 1}${isUnlocked ? '-active' : ''}`)
  return { level, name: name || `勋章${level}`, description: unlockCondition, reward, isUnlocked, picture }
}

export function medalWall(progress?: MedalProgress | null) {
  const levels = Array.isArray(progress?.userMedalVOList) ? progress.userMedalVOList : []
  const currentIndex = levels.findIndex(({ name }) => name === progress?.name)
  const userLevel = Math.max(currentIndex + 1, 1)
  const words = progress?.num ?? 0
  return {
    userLevel,
    words,
    progressPercent: progressOf(words, levels[currentIndex], levels[currentIndex + 1]),
    theme: THEMES[Math.min(userLevel, THEMES.length) - 1]!,
    // Without the lowest level, which everybody has.
    badgeList: levels.map(cellOf).slice(1),
  }
}

/* The page of one medal */

const badgeLevelWords = [
  { name: '启蒙学童', words: 0 },
  { name: '英勇小将', words: 100 },
  { name: '闪耀新星', words: 500 },
  { name: '无双先锋', words: 800 },
  { name: '非凡精英', words: 1200 },
  { name: '巅峰高手', words: 2400 },
  { name: '超凡大师', words: 3500 },
  { name: '无敌王牌', words: 5500 },
  { name: '最强学霸', words: 7000 },
  { name: '传奇荣耀', words: 10000 },
]

/** Shown in place of a count that is 0 or unknown. It does not unlock a medal. */
const PLACEHOLDER_COUNT = 75

type Learned = Pick<UserProfile, 'wordsLearned' | 'sentencesLearned' | 'readingLearned'>

export function badgeOf(parameter: string | undefined, { wordsLearned, sentencesLearned, readingLearned }: Learned) {
  const level = Number(parameter) || 1
  const { name, words: required } = badgeLevelWords[level - 1] ?? badgeLevelWords[0]!
  const words = wordsLearned || PLACEHOLDER_COUNT
  return {
    level,
    name,
    isUnlocked: (wordsLearned ?? 0) >= required,
    wordsNeeded: Math.max((badgeLevelWords[level]?.words ?? 0) - words, 0),
    figures: [
      { icon: 'word', label: '单词', count: words },
      { icon: 'sentence', label: '句子', count: sentencesLearned || PLACEHOLDER_COUNT },
      { icon: 'read', label: '阅读', count: readingLearned || PLACEHOLDER_COUNT },
    ],
  }
}
