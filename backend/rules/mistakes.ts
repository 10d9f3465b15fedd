import type { WordMistakes } from '@/api/wordGroupRecord'
import { groupsOf, wordById } from '../content'
import { paged } from '../group'
import { addParentFields, type Parent } from '../state'
import { daysAgo, timeOn, today } from './ledger'
import { wordRecord } from './lesson'
import { bookOf } from './progress'

/* Notebooks of words that were answered wrong: the battle's, and one for each unit. */

interface Notebooks {
  /** Wrong words by notebook: "battle", or "unit:" and the unit's id. */
  mistakes: Record<string, { wordId: number; time: string; bookId?: number | null }[]>
}

declare module '../state' {
  interface Parent extends Notebooks {}
}

addParentFields<Notebooks>(() => ({ mistakes: {} }))

export const BATTLE = 'battle'
export const unitNotebook = (unitId: unknown) => `unit:${Number(unitId)}`

/** A page of the notebook's days, the newest first unless `type` is "2". The battle's shows what was missed with the book asked for. */
export function mistakesOf(parent: Parent, notebook: string, query: Record<string, string>) {
  const days = new Map<string, WordMistakes>()
  const asked = notebook === BATTLE && Number(query.bookId)
  const mistakes = (parent.mistakes[notebook] ?? [])
    .filter(({ bookId }) => !asked || !bookId || bookId === asked)
    .sort((one, other) => other.time.localeCompare(one.time))
  for (const { wordId, time } of query.type === '2' ? mistakes.reverse() : mistakes) {
    const word = wordById(wordId)
    const mistakeTime = time.slice(0, 10)
    if (!days.has(mistakeTime)) days.set(mistakeTime, { mistakeTime, wordPronunciationVoList: [] })
    if (word) days.get(mistakeTime)!.wordPronunciationVoList.push(wordRecord(word))
  }
  return paged([...days.values()], query)
}

/** A word stands in a notebook once, under the day on which it was last missed. */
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
    BATTLE,
    missed.map(({ id }) => id),
    daysAgo(2),
  )
}
