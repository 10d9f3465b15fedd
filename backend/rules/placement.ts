const FIRST_STAGE = 2
const RIGHT_TO_CLIMB = 2
const TURNS = 8
export const MOST_WORDS = 50

/**
 * Finds the stage of a child's vocabulary: two right answers in a row lead a stage up, a wrong one
 * leads down. The road settles around the right stage; once it has turned often enough, the test is
 * over. Running against either end counts as a turn.
 */
export function placementOf(answers: boolean[], stages: number) {
  const passed = Array<number>(stages).fill(0)
  const failed = Array<number>(stages).fill(0)
  let stage = FIRST_STAGE
  let inARow = 0
  let turns = 0
  let direction = 0
  for (const isRight of answers) {
    inARow = isRight ? inARow + 1 : 0
    if (isRight && inARow < RIGHT_TO_CLIMB) continue
    inARow = 0
    ;(isRight ? passed : failed)[stage]!++
    const step = isRight ? 1 : -1
    const next = Math.min(Math.max(stage + step, 0), stages - 1)
    if (next === stage || step === -direction) turns++
    direction = step
    stage = next
  }
  const finished = turns >= TURNS || answers.length >= MOST_WORDS
  /** The highest stage that was passed at least as often as failed; -1 when there is none. */
  const reached = passed.findLastIndex((count, place) => count > 0 && count >= failed[place]!)
  return { stage, finished, reached }
}
