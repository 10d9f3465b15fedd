import { randomUUID } from 'node:crypto'
import type { VocabAnswerSubmit, VocabTestTurn } from '@/api/vocabTest'
import { shuffle } from '@/shared/study/shuffle'
import { EndpointGroup } from '../endpointGroup'
import { Refusal } from '../refusal'
import { audioOf } from '../media/speech'
import { placementOf } from '../rules/placement'
import { stageNames, testWords, type TestWord } from '../content/vocabulary'

const CHOICES = 4

interface Session {
  id: string
  askedWords: TestWord[]
  /** The chosen meanings, in the order of `askedWords`. The last word is not answered yet. */
  answers: string[]
  /** The latest reply: the next question or the result. */
  turn?: VocabTestTurn
}

/** The latest test of each parent, by parent id. */
const sessions = new Map<number, Session>()

export const vocabTest = new EndpointGroup('/vocabTest')

/** Returns for each answer whether it is right. */
const marksOf = ({ askedWords, answers }: Session) => answers.map((answer, index) => answer === askedWords[index]!.paraphrase)

/** Returns a question about a word whose difficulty is nearest to `stage`. */
function askNextWord(session: Session, stage: number) {
  const distance = (word: TestWord) => Math.abs(word.stage - stage)
  const nearestFirst = (words: TestWord[]) => shuffle(words).sort((one, other) => distance(one) - distance(other))
  const word = nearestFirst(testWords.filter((candidate) => !session.askedWords.includes(candidate)))[0]!
  session.askedWords.push(word)
  const others = nearestFirst(testWords.filter(({ paraphrase }) => paraphrase !== word.paraphrase)).slice(0, CHOICES - 1)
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
  const marks = marksOf(session)
  const { stage, finished, reached } = placementOf(marks, stageNames.length)
  const correctCount = marks.filter(Boolean).length
  const figures = { sessionId: session.id, correctCount, errorCount: marks.length - correctCount, finished }
  if (!finished) return { ...figures, ...askNextWord(session, stage) }
  return {
    ...figures,
    resultLevel: stageNames[reached] ?? '',
    wordTestErrorVOList: session.askedWords
      .map(({ name, paraphrase }, index) => ({ name, paraphrase, userAnswer: session.answers[index]! }))
      .filter((_, index) => !marks[index]),
  }
}

vocabTest.get('/start', ({ parent }) => {
  const session: Session = { id: randomUUID(), askedWords: [], answers: [] }
  sessions.set(parent.id, session)
  return (session.turn = nextTurn(session))
})

/** An answer to an earlier word is a retry, because the reply was lost: it gets the latest reply again. */
vocabTest.post<VocabAnswerSubmit>('/submit', ({ parent, body }) => {
  const session = sessions.get(parent.id)
  if (!session || session.id !== body.sessionId) throw new Refusal('测试已失效，请重新开始')
  if (session.turn?.finished || session.turn?.id !== Number(body.wordId)) return session.turn
  session.answers.push(String(body.userAnswer ?? ''))
  return (session.turn = nextTurn(session))
})
