import type { WordMistakes } from '@/api/wordGroupRecord'
import { wordById } from '../content'
import { paged } from '../group'
import type { Parent } from '../state'
import { wordRecord } from './lesson'

/* Notebooks of words that were answered wrong: the battle's, and one for each unit. */

export const BATTLE = 'battle'
export const unitNotebook = (unitId: unknown) => `unit:${Number(unitId)}`

/** A page of the notebook's days, the newest first unless `type` is "2". */
export function mistakesOf(parent: Parent, notebook: string, query: Record<string, string>) {
  const days = new Map<string, WordMistakes>()
  const mistakes = [...(parent.mistakes[notebook] ?? [])].sort((one, other) => other.time.localeCompare(one.time))
  for (const { wordId, time } of query.type === '2' ? mistakes.reverse() : mistakes) {
    const word = wordById(wordId)
    const mistakeTime = time.slice(0, 10)
    if (!days.has(mistakeTime)) days.set(mistakeTime, { mistakeTime, wordPronunciationVoList: [] })
    if (word) days.get(mistakeTime)!.wordPronunciationVoList.push(wordRecord(word))
  }
  return paged([...days.values()], query)
}

export function clearMistakes(parent: Parent, notebook: string, wordIds: unknown) {
  const mastered = new Set(Array.isArray(wordIds) ? wordIds.map(Number) : [])
  parent.mistakes[notebook] = (parent.mistakes[notebook] ?? []).filter(({ wordId }) => !mastered.has(wordId))
}
