import type { WordMistakes } from '@/api/wordGroupRecord'
import { groupsOf, wordById } from '../content'
import { paged } from '../endpointGroup'
import { addParentFields, type Parent } from '../state'
import { daysAgo, timeOn, today } from './ledger'
import { wordRecord } from './lesson'
import { bookOf } from './progress'

/* Notebooks of words that were answered wrong: one for all battles, and one for the tests of each unit. */

interface Notebooks {
  /** Wrong words by notebook: "battle", or "unit:" and the unit's id. */
  mistakes: Record<string, { wordId: number; time: string; bookId?: number | null }[]>
}

declare module '../state' {
  interface Parent extends Notebooks {}
}

addParentFields<Notebooks>(() => ({ mistakes: {} }))

export const BATTLE_NOTEBOOK = 'battle'
export const unitNotebook = (unitId: unknown) => `unit:${Number(unitId)}`

/**
 * Returns a page of a notebook, grouped by day: the newest day first, or the oldest if the query's `type` is "2". In the battle
 * notebook, the query's `bookId` selects the words that were missed while that book was the current one.
 */
export function mistakesOf(parent: Parent, notebook: string, query: Record<string, string>) {
  const days = new Map<string, WordMistakes>()
  const askedBookId = notebook === BATTLE_NOTEBOOK && Number(query.bookId)
  const mistakes = (parent.mistakes[notebook] ?? [])
    .filter(({ bookId }) => !askedBookId || !bookId || bookId === askedBookId)
    .sort((one, other) => other.time.localeCompare(one.time))
  for (const { wordId, time } of query.type === '2' ? mistakes.reverse() : mistakes) {
    const word = wordById(wordId)
    const mistakeTime = time.slice(0, 10)
    if (!days.has(mistakeTime)) days.set(mistakeTime, { mistakeTime, wordPronunciationVoList: [] })
    if (word) days.get(mistakeTime)!.wordPronunciationVoList.push(wordRecord(word))
  }
  return paged([...days.values()], query)
}

/** Adds words to a notebook. A word that is in it already moves to the new day. */
export function noteMistakes(parent: Parent, notebook: string, wordIds: number[], day = today()) {
  clearMistakes(parent, notebook, wordIds)
  parent.mistakes[notebook]!.push(...[...new Set(wordIds)].map((wordId) => ({ wordId, time: timeOn(day), bookId: parent.bookId })))
}

export function clearMistakes(parent: Parent, notebook: string, wordIds: unknown) {
  const mastered = new Set(Array.isArray(wordIds) ? wordIds.map(Number) : [])
  parent.mistakes[notebook] = (parent.mistakes[notebook] ?? []).filter(({ wordId }) => !mastered.has(wordId))
}

export function demoMistakes(parent: Parent) {
  const missed = groupsOf(bookOf(parent.bookId))[0]!.words.slice(0, 3)
  noteMistakes(
    parent,
    BATTLE_NOTEBOOK,
    missed.map(({ id }) => id),
    daysAgo(2),
  )
}
