import { getOssImageUrl } from '@/http/hosts'

export interface StudyModule {
  number: number
  label: string
  picture: string
  route: string
  /** The page shows the level's code, and needs it in its address. */
  showsLevel: boolean
}

const toModule = (number: number, label: string, picture: string, route: string, showsLevel: boolean): StudyModule => ({
  number,
  label,
  picture: getOssImageUrl(`learning-complete/${picture}.png`),
  route,
  showsLevel,
})

/** The four ways to study a level, in the order on the screen. */
export const modules = {
  study: toModule(2, '单词学习', 'study', '/pkg-study/analysis/index', true),
  dictation: toModule(1, '单词听写', 'dictation', '/pkg-study/wordrecall/index', true),
  matchGame: toModule(3, '单词消消乐', 'match-game', '/pkg-study/xiaoxiaole/xiaoxiaole', false),
  soundGame: toModule(4, '语音消消乐', 'sound-game', '/pkg-study/soundxiaoxiaole/xiaoxiaole', false),
}
