import type { WordGroupSession } from '@/api/wordGroupRecord'
import { getStored } from '@/phone/storage'

export const isWord = (entry: unknown) => typeof (entry as { name?: unknown } | null)?.name === 'string'

/** The level whose words wait under "wordrecall". None when the key holds something else: the sentence map uses it, too. */
export function readStoredWords(): WordGroupSession | undefined {
  const stored = getStored('wordrecall') as WordGroupSession | null | undefined
  const words = Array.isArray(stored?.wordPronunciationVoList) ? stored.wordPronunciationVoList.filter(isWord) : []
  return stored && words.length ? { ...stored, wordPronunciationVoList: words } : undefined
}
