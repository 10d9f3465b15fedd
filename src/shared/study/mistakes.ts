import { clearPkUserWordMistake } from '@/api/pk'
import type { Id } from '@/api/records'
import { clearUnitTestWordMistake, type WordPronunciation } from '@/api/wordGroupRecord'
import { pendingWork, unsentProgress, workIdOf } from '@/shared/errands/journal'

/*
 * The child's mistakes: words that they got wrong in the tests of a unit or in battles. The server lists them until the child has studied
 * them again. Functions without a `unit` are about the words of the battles.
 */

export interface TestedUnit {
  bookId: string
  unitId: string
}

/** Returns the id with which the server is told that the child has studied the word. */
export const wordIdOf = ({ id, wordId }: WordPronunciation): Id => id || wordId || ''

/** Returns the work id under which studied words are stored until the server has removed them from the mistakes. */
export const clearedWordsWorkId = (unit?: TestedUnit) =>
  unit ? workIdOf(clearUnitTestWordMistake, unit.unitId) : workIdOf(clearPkUserWordMistake, '')

type ClearedWords = Id[] | { wordIds: Id[] }

/**
 * Returns the ids of studied words that the server may still list as mistakes. Call this before you request the list, not after: a word
 * that the server removes while it answers may still be in its list, but would no longer be among these ids.
 */
export function findClearedWordIds(unit?: TestedUnit, parentId?: number) {
  const workId = clearedWordsWorkId(unit)
  const lessons = [
    ...pendingWork(workId, parentId).map(({ request }) => request.data as ClearedWords),
    unsentProgress<ClearedWords>(workId, parentId) ?? [],
  ]
  return new Set(lessons.flatMap((words) => ('wordIds' in words ? words.wordIds : words)))
}
