import type { WordGroupSession } from '@/api/wordGroupRecord'
import type { Page } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

export const isWord = (entry: unknown) => typeof (entry as { name?: unknown } | null)?.name === 'string'

/** Returns the level without damaged words, or undefined if it has no words. */
export function toLevelWithWords(record: unknown): WordGroupSession | undefined {
  const level = record as WordGroupSession | null | undefined
  const words = Array.isArray(level?.wordPronunciationVoList) ? level.wordPronunciationVoList.filter(isWord) : []
  return level && words.length ? { ...level, wordPronunciationVoList: words } : undefined
}

/** Returns the level that `openWithWords` has stored, or undefined: the sentence map stores other records under the same key. */
export const readStoredWords = () => toLevelWithWords(getStored('wordrecall'))

/**
 * Stores a level and opens the page at `url`, which reads it with `readStoredWords`. Does nothing if the user has left `page` while the
 * level was loading.
 */
export async function openWithWords(page: Page<object>, method: 'open' | 'replace', url: string, level: WordGroupSession) {
  if (!page.onTop.value) return
  storeForParent('wordrecall', level)
  await page[method](url)
}
