import type { Id } from '@/api/records'
import type { WordMistakes } from '@/api/wordGroupRecord'
import { wordIdOf, type TestedUnit } from '@/shared/study/mistakes'

/** Returns the items with the one at `position` first. */
export const moveToFirst = <Item>(items: Item[], position: number) => [
  ...items.filter((_, index) => index === position),
  ...items.filter((_, index) => index !== position),
]

/** Removes the words that the child has cleared since the list was loaded, and groups that are empty then. */
export const withoutCleared = (clearedIds: ReadonlySet<Id>, groups: WordMistakes[]) =>
  groups
    .map((group) => ({
      ...group,
      wordPronunciationVoList: (group.wordPronunciationVoList ?? []).filter((word) => !clearedIds.has(wordIdOf(word))),
    }))
    .filter(({ wordPronunciationVoList }) => wordPronunciationVoList.length)

/** Returns the address of the lesson about `words`. Words learned there disappear from the notebook. */
export function lessonOf(words: object[], unit?: TestedUnit) {
  const parameters = Object.entries({ data: JSON.stringify(words), ...unit })
  return `/pkg-study/analysis/index?${parameters.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
