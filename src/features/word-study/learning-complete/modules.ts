import { getOssImageUrl } from '@/http/hosts'

export interface StudyModule {
  number: number
  label: string
  picture: string
  route: string
  /** The page is told the level's code. */
  showsLevel: boolean
}

const entry = (number: number, label: string, picture: string, route: string, showsLevel: boolean): StudyModule => ({
  number,
  label,
  picture: getOssImageUrl(`learning-complete/${picture}.png`),
  route,
  showsLevel,
})

/** The four ways to work on a level, as they stand on the screen. */
export const modules = {
  study: entry(2, '单词学习', 'study', '/pkg-study/analysis/index', true),
  dictation: entry(1, '单词听写', 'dictation', '/pkg-study/wordrecall/index', true),
  matchGame: entry(3, '单词消消乐', 'match-game', '/pkg-study/xiaoxiaole/xiaoxiaole', false),
  soundGame: entry(4, '语音消消乐', 'sound-game', '/pkg-study/soundxiaoxiaole/xiaoxiaole', false),
}
