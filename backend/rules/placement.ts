const FIRST_STAGE = 2
const RIGHT_TO_CLIMB = 2
const TO_SETTLE = 5
export const MOST_WORDS = 50

/**
 * Finds the stage of a child's vocabulary: two right answers in a row lead a stage up, a wrong one
 * leads down. The test is over once the same stage has been failed often enough, or the highest one
 * passed as often: slips here and there on the way up don't end it.
 */
export function placementOf(answers: boolean[], stages: number) {
  const passed = Array<number>(stages).fill(0)
  const failed = Array<number>(stages).fill(0)
  let stage = FIRST_STAGE
  let inARow = 0
  for (const isRight of answers) {
    inARow = isRight ? inARow + 1 : 0
    if (isRight && inARow < RIGHT_TO_CLIMB) continue
    inARow = 0
    ;(isRight ? passed : failed)[stage]!++
    stage = Math.min(Math.max(stage + (isRight ? 1 : -1), 0), stages - 1)
  }
  const finished = Math.max(...failed, passed.at(-1)!) >= TO_SETTLE || answers.length >= MOST_WORDS
  /** The highest stage that was passed more often than failed, so not by one lucky guess; -1 when there is none. */
  const reached = passed.findLastIndex((count, index) => count > failed[index]!)
  return { stage, finished, reached }
}
