import type { WordGroupSession } from '@/api/wordGroupRecord'
import type { Page } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'

export const isWord = (entry: unknown) => typeof (entry as { name?: unknown } | null)?.name === 'string'

/** The record as a level with its words; nothing for one without any. */
export function levelWithWords(record: unknown): WordGroupSession | undefined {
  const level = record as WordGroupSession | null | undefined
  const words = Array.isArray(level?.wordPronunciationVoList) ? level.wordPronunciationVoList.filter(isWord) : []
  return level && words.length ? { ...level, wordPronunciationVoList: words } : undefined
}

/** The level whose words wait under "wordrecall". None when the key holds something else: the sentence map uses it, too. */
export const readStoredWords = () => levelWithWords(getStored('wordrecall'))

/** Opens a page that needs a level's words, for a child who is still here. */
export async function openWithWords(page: Page<object>, way: 'open' | 'replace', url: string, words: WordGroupSession) {
  if (!page.onTop.value) return
  storeForParent('wordrecall', words)
  await page[way](url)
}
