import type { VocabAnswerSubmit, VocabTestChoice, VocabTestTurn } from '@/api/vocabTest'

/** A turn that asks for a word. */
export type Question = VocabTestTurn & Required<Pick<VocabTestTurn, 'id' | 'currentWord'>>

export const UNANSWERED: VocabTestChoice = { paraphrase: '', flag: 0 }

export const isQuestion = (turn: VocabTestTurn): turn is Question => !turn.finished && Boolean(turn.currentWord)

/** The meanings to choose from, and a way to say that one doesn't know. */
export const choicesOf = ({ currentWord }: Question): VocabTestChoice[] => [
  ...currentWord.paraphraseVOS.filter(({ paraphrase }) => paraphrase),
  { paraphrase: '不认识', flag: 0 },
]

export const answerTo = ({ sessionId, id }: Question, { flag, paraphrase }: VocabTestChoice): VocabAnswerSubmit => ({
  sessionId,
  isCorrect: flag,
  wordId: id,
  userAnswer: paraphrase,
})

/** Once a word is answered the right meaning shows, and so does a wrong one that was chosen. */
export function markOf(choice: VocabTestChoice, answer?: VocabTestChoice) {
  if (!answer) return
  if (choice.flag === 1) return 'right'
  return choice === answer ? 'wrong' : undefined
}
