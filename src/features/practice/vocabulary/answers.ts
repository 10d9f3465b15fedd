import type { VocabAnswerSubmit, VocabTestChoice, VocabTestTurn } from '@/api/vocabTest'

/** A turn with a word to answer. The last turn of a test has none. */
export type Question = VocabTestTurn & Required<Pick<VocabTestTurn, 'id' | 'currentWord'>>

/** Sent when the time is over. */
export const UNANSWERED: VocabTestChoice = { paraphrase: '', flag: 0 }

export const isQuestion = (turn: VocabTestTurn): turn is Question => !turn.finished && Boolean(turn.currentWord)

/** Returns the meanings to choose from, and "不认识" ("I don't know it"). */
export const choicesOf = ({ currentWord }: Question): VocabTestChoice[] => [
  ...(currentWord.paraphraseVOS ?? []).filter(({ paraphrase }) => paraphrase),
  { paraphrase: '不认识', flag: 0 },
]

export const answerTo = ({ sessionId, id }: Question, { flag, paraphrase }: VocabTestChoice): VocabAnswerSubmit => ({
  sessionId,
  isCorrect: flag,
  wordId: id,
  userAnswer: paraphrase,
})

export const isRight = (choice?: VocabTestChoice) => Number(choice?.flag) === 1

/** Returns the mark of a choice after the `answer`: the right meaning is always marked, a wrong one only if it was chosen. */
export function markOf(choice: VocabTestChoice, answer?: VocabTestChoice) {
  if (!answer) return
  if (isRight(choice)) return 'right'
  return choice === answer ? 'wrong' : undefined
}
