import { clearPkUserWordMistake } from '@/api/pk'
import type { Id } from '@/api/records'
import { clearUnitTestWordMistake, type WordPronunciation } from '@/api/wordGroupRecord'
import { pendingWork, unsentProgress, workIdOf } from '@/shared/errands/journal'

/* Words that were answered wrong, and wait in a notebook until the child has studied them. */

/** Whose tests the words were missed in. Without one they are those of the battles. */
export interface TestedUnit {
  bookId: string
  unitId: string
}

/** By this a word is reported as done. */
export const identityOf = ({ id, wordId }: WordPronunciation): Id => id || wordId || ''

/** Returns the work id under which wiped-out words are stored until the server has them. */
export const wipedOutWorkId = (unit?: TestedUnit) =>
  unit ? workIdOf(clearUnitTestWordMistake, unit.unitId) : workIdOf(clearPkUserWordMistake, '')

type WipedOut = Id[] | { wordIds: Id[] }

/** Words that are wiped out, though the server may not know it yet. Read them before you ask it for the others. */
export function wipedOut(unit?: TestedUnit, parent?: number) {
  const workId = wipedOutWorkId(unit)
  const lessons = [
    ...pendingWork(workId, parent).map(({ request }) => request.data as WipedOut),
    unsentProgress<WipedOut>(workId, parent) ?? [],
  ]
  return new Set(lessons.flatMap((words) => ('wordIds' in words ? words.wordIds : words)))
}
