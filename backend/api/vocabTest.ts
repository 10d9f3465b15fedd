import { randomUUID } from 'node:crypto'
import type { VocabAnswerSubmit, VocabTestTurn } from '@/api/vocabTest'
import { shuffle } from '@/shared/study/shuffle'
import { Group } from '../group'
import { Refusal } from '../refusal'
import { audioOf } from '../media/speech'
import { placementOf } from '../rules/placement'
import { levels, testWords, type TestWord } from '../content/vocabulary'

const CHOICES = 4

interface Session {
  id: string
  asked: TestWord[]
  /** What was chosen for each word but the last. */
  answers: string[]
  turn?: VocabTestTurn
}

/** The running test of each parent; one that was left is forgotten with the next. */
const sessions = new Map<number, Session>()

export const vocabTest = new Group('/vocabTest')

const isRight = ({ asked, answers }: Session) => answers.map((answer, index) => answer === asked[index]!.paraphrase)

function ask(session: Session, stage: number) {
  const distance = (word: TestWord) => Math.abs(word.stage - stage)
  const nearest = (words: TestWord[]) => shuffle(words).sort((one, other) => distance(one) - distance(other))
  const word = nearest(testWords.filter((candidate) => !session.asked.includes(candidate)))[0]!
  session.asked.push(word)
  const others = nearest(testWords.filter(({ paraphrase }) => paraphrase !== word.paraphrase)).slice(0, CHOICES - 1)
  return {
    id: testWords.indexOf(word) + 1,
    currentWord: {
      name: word.name,
      wordAudioVo: { url: audioOf(word.name) },
      paraphraseVOS: shuffle([word, ...others]).map(({ paraphrase }) => ({ paraphrase, flag: Number(paraphrase === word.paraphrase) })),
    },
  }
}

function nextTurn(session: Session): VocabTestTurn {
  const marks = isRight(session)
  const { stage, finished, reached } = placementOf(marks, levels.length)
  const correctCount = marks.filter(Boolean).length
  const figures = { sessionId: session.id, correctCount, errorCount: marks.length - correctCount, finished }
  if (!finished) return { ...figures, ...ask(session, stage) }
  return {
    ...figures,
    resultLevel: levels[reached] ?? '',
    wordTestErrorVOList: session.asked
      .map(({ name, paraphrase }, index) => ({ name, paraphrase, userAnswer: session.answers[index]! }))
      .filter((_, index) => !marks[index]),
  }
}

vocabTest.get('/start', ({ parent }) => {
  const session: Session = { id: randomUUID(), asked: [], answers: [] }
  sessions.set(parent.id, session)
  return (session.turn = nextTurn(session))
})

/** No word is asked twice: an answer to an earlier one is that answer again, whose reply was lost. */
vocabTest.post<VocabAnswerSubmit>('/submit', ({ parent, body }) => {
  const session = sessions.get(parent.id)
  if (!session || session.id !== body.sessionId) throw new Refusal('测试已失效，请重新开始')
  if (session.turn?.finished || session.turn?.id !== Number(body.wordId)) return session.turn
  session.answers.push(String(body.userAnswer ?? ''))
  return (session.turn = nextTurn(session))
})
