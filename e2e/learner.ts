import { bookById, groupsOf } from '../backend/content'
import type { BookProgress } from '../backend/rules/progress'

/** Returns an account that has finished the first `done` levels of a textbook, and has seen the introduction to the level map. */
export function learner(bookId: number, done: number, testsPassed = true) {
  const groups = groupsOf(bookById(bookId)!)
  const finished = groups.slice(0, done)
  const tests = { sound: testsPassed, dictation: testsPassed, chinese: testsPassed }
  const progress: BookProgress = {
    groupId: groups[done]!.id,
    lastGroupId: finished.at(-1)?.id ?? null,
    groups: Object.fromEntries(finished.map(({ id }) => [id, { isFinish: true, star: 2 }])),
    units: Object.fromEntries(finished.map(({ unitId }) => [unitId, tests])),
  }
  return { profile: { updateStatus: 1 }, bookId, books: { [bookId]: progress } }
}
