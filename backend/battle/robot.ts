import { shuffle } from '@/shared/study/shuffle'
import type { PkQuestion } from '@/store/pkMatch'
import { avatarOf } from '../media/pictures/content'
import type { Contestant } from '../rules/battle/battles'

const NAMES = ['朵朵', '小宇', '糖糖', '乐乐', '熊猫团子', '考拉不困', '小狐阿布', '狮子王', '兔兔爱学习', '小虎队长', '喵喵', '企鹅冲冲']
/** Below the id of every parent. */
const FIRST_ID = 9001

/** An opponent of the given rank for a child who finds nobody. */
export function robotOf(sort: number): Contestant {
  const index = Math.floor(Math.random() * NAMES.length)
  return { id: FIRST_ID + index, name: NAMES[index]!, imagePath: avatarOf(index), sort }
}

/** Its picks; the app plays them out. It gets about four in ten wrong at the lowest rank, and one or two at the highest. */
export function robotAnswers({ sort }: Contestant, questions: PkQuestion[]) {
  const mistakes = Math.ceil(questions.length * (0.36 - sort * 0.05 + Math.random() * 0.15))
  const missed = shuffle(questions).slice(0, mistakes)
  return questions.map((question) => {
    const flag = Number(!missed.includes(question))
    return { answer: shuffle(question.paraphraseVoList ?? []).find((option) => option.flag === flag)?.paraphrase ?? '' }
  })
}
