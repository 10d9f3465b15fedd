import { store } from '@/phone/storage'

/** A tile of the grid: its picture, its text, and the page that a tap opens. */
export interface Feature {
  icon: string
  text: string
  url: string
}

const feature = (icon: string, text: string, url: string): Feature => ({ icon: `/images/home/${icon}.png`, text, url })

const AI_READING = feature('reading', 'AI阅读', '/pkg-study/reading-guide/index')
const commonFeatures = [
  feature('review', '21天抗遗忘', '/pkg-study/forgetting-curve/index'),
  feature('vocabulary', '词汇量测试', '/pkg-study/cihuitest/ceshi'),
  feature('dictation', '单词听写助手', '/dictation/assistant'),
  AI_READING,
]
const calendar = feature('calendar', '打卡日历', '/check-calendar/index')

export const homeFeatures = [...commonFeatures, feature('ranking', '单词排行榜', '/pkg-extra/bangdan/word'), calendar]
export const proFeatures = [
  ...commonFeatures,
  calendar,
  feature('flashcards', '单词闪卡', '/pkg-extra/word-flashcards/index'),
  feature('battle', '单词PK', '/pk/index'),
]

/** Tiles that the home pages show only if the server has switched them on. */
export const videoFeatures = [
  feature('phonetics', '音标学习', '/pkg-extra/soundmarks/index'),
  feature('animation', '原版动画', '/pkg-extra/original-animation/index'),
]

/** The last tile of the first home page. It opens the second one. */
export const morePractice = feature('more', '更多练习', '/pages/index/pro')

/** Stores what the page of a feature reads when it opens. */
export function prepareFeature(chosen: Feature) {
  if (chosen === AI_READING) store('currentPageTag', 'wordlearning')
}
