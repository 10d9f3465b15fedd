/** The stage at which the test begins, counted from 0. */
const FIRST_STAGE = 2
const RIGHT_ANSWERS_TO_PASS = 2
const ATTEMPTS_TO_FINISH = 5
export const MAX_WORDS = 50

/**
 * Evaluates the answers of a vocabulary test, whose words get harder with each stage. Two right answers in a row pass a stage and
 * lead to the next one, a wrong answer fails it and leads back. Single slips don't end the test: it is finished when any stage was
 * failed five times, when the highest one was passed five times, or after 50 words.
 */
export function placementOf(answers: boolean[], stages: number) {
  const passed = Array<number>(stages).fill(0)
  const failed = Array<number>(stages).fill(0)
  let stage = FIRST_STAGE
  let inARow = 0
  for (const isRight of answers) {
    inARow = isRight ? inARow + 1 : 0
    if (isRight && inARow < RIGHT_ANSWERS_TO_PASS) continue
    inARow = 0
    ;(isRight ? passed : failed)[stage]!++
    stage = Math.min(Math.max(stage + (isRight ? 1 : -1), 0), stages - 1)
  }
  const finished = Math.max(...failed, passed.at(-1)!) >= ATTEMPTS_TO_FINISH || answers.length >= MAX_WORDS
  /** The highest stage that was passed more often than failed; -1 if there is none. */
  const reached = passed.findLastIndex((count, index) => count > failed[index]!)
  return { stage, finished, reached }
}
