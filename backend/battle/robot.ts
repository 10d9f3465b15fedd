import { shuffle } from '@/shared/study/shuffle'
import type { PkQuestion } from '@/store/pkMatch'
import { avatarOf } from '../media/pictures/content'
import type { Contestant } from '../rules/battle/battles'

const NAMES = ['朵朵', '小宇', '糖糖', '乐乐', '熊猫团子', '考拉不困', '小狐阿布', '狮子王', '兔兔爱学习', '小虎队长', '喵喵', '企鹅冲冲']
/** Robots have the ids 9001 to 9012. Those of parents begin at 10001. */
const FIRST_ID = 9001

/** Returns a robot opponent with the given rank, 1 to 7. */
export function createRobot(sort: number): Contestant {
  const index = Math.floor(Math.random() * NAMES.length)
  return { id: FIRST_ID + index, name: NAMES[index]!, imagePath: avatarOf(index), sort }
}

/** Chooses the robot's answers, which the app plays. At the lowest rank about four of ten are wrong, at the highest one or two. */
export function chooseRobotAnswers({ sort }: Contestant, questions: PkQuestion[]) {
  const mistakeCount = Math.ceil(questions.length * (0.36 - sort * 0.05 + Math.random() * 0.15))
  const wronglyAnswered = shuffle(questions).slice(0, mistakeCount)
  return questions.map((question) => {
    const flag = Number(!wronglyAnswered.includes(question))
    return { answer: shuffle(question.paraphraseVoList ?? []).find((option) => option.flag === flag)?.paraphrase ?? '' }
  })
}
