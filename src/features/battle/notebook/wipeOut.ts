import type { Id } from '@/api/records'
import type { WordMistakes } from '@/api/wordGroupRecord'
import { identityOf, type TestedUnit } from '@/shared/study/mistakes'

/** The item at `place` first, the others in their order. */
export const moveToFirst = <Item>(items: Item[], place: number) => [
  ...items.filter((_, index) => index === place),
  ...items.filter((_, index) => index !== place),
]

/** The words that are still to be studied. */
export const without = (gone: ReadonlySet<Id>, groups: WordMistakes[]) =>
  groups
    .map((group) => ({ ...group, wordPronunciationVoList: group.wordPronunciationVoList.filter((word) => !gone.has(identityOf(word))) }))
    .filter(({ wordPronunciationVoList }) => wordPronunciationVoList.length)

/** The address of the lesson that studies `words`, and takes them out of the notebook. */
export function lessonOf(words: object[], unit?: TestedUnit) {
  const parameters = Object.entries({ data: JSON.stringify(words), ...unit })
  return `/pkg-study/analysis/index?${parameters.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
