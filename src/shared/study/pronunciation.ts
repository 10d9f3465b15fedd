import type { PronunciationMode, WordPronunciation } from '@/api/wordGroupRecord'

/** Splits "win/dow" or "win\dow" into the chunks "win" and "dow". */
export const chunksOf = (wordSplit: string | null | undefined) => splitWord(wordSplit).filter((chunk) => chunk.trim())

/** The result may contain blank chunks. */
const splitWord = (wordSplit: string | null | undefined) => (wordSplit ?? '').split(wordSplit?.includes('/') ? '/' : '\\')

/**
 * Returns the chunks of a word with their phonetic symbols and recordings. The symbols are always British. Blank chunks are removed only at
 * the end, as they count in the lists of symbols and recordings, too.
 */
export function analysedChunks({ wordSplit, phoneticBritishSplit }: WordPronunciation, chunkAudios: string[]) {
  if (!phoneticBritishSplit) return []
  const sounds = phoneticBritishSplit.split('/')
  return splitWord(wordSplit)
    .map((text, index) => ({ text, sound: sounds[index] ?? '', audio: chunkAudios[index] }))
    .filter(({ text }) => text.trim())
}

/** Returns the phonetic symbols and recordings of a word in one accent. */
export function pronunciationOf(word: WordPronunciation, mode: PronunciationMode) {
  const british = mode === 1
  const chunks = chunksOf(word.wordSplit)
  const phonetics = british ? word.phoneticBritishSplit : word.phoneticAmericanSplit
  return {
    accent: british ? '英' : '美',
    phonetic: (british ? word.phoneticBritish : word.phoneticAmerican) || '',
    /** Whether the word has a recording, in either accent. */
    isSpoken: !!word.wordAudioVoList?.length,
    /** Path of the recording in this accent, or empty. */
    audio: word.wordAudioVoList?.find(({ type }) => type === mode)?.url ?? '',
    chunkAudios: ((british ? word.wordBritishSplitAudioVOList : word.wordAmericanSplitAudioVOList) ?? []).map(
      (audio) => audio?.audioPath || '',
    ),
    chunks,
    /** The phonetic symbols of each chunk: empty if it is silent, such as the first one of "/n/aɪ/t" for "k/n/igh/t". */
    parts: phonetics ? phonetics.split('/').map((phonetic, index) => ({ phonetic: phonetic.trim(), chunk: chunks[index] ?? '' })) : [],
  }
}

export type Pronunciation = ReturnType<typeof pronunciationOf>
