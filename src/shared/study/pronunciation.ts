import type { PronunciationMode, WordPronunciation } from '@/api/wordGroupRecord'

/** The chunks of a word, as its record writes them: cut at "/", or at "\" where there is no "/". */
export const chunksOf = (wordSplit: string | null | undefined) => piecesOf(wordSplit).filter((chunk) => chunk.trim())

const piecesOf = (wordSplit: string | null | undefined) => (wordSplit ?? '').split(wordSplit?.includes('/') ? '/' : '\\')

/** Each chunk over its British sound, for either accent. A blank chunk is not shown, but has its place in all three lists. */
export function analysedChunks({ wordSplit, phoneticBritishSplit }: WordPronunciation, chunkAudios: string[]) {
  if (!phoneticBritishSplit) return []
  const sounds = phoneticBritishSplit.split('/')
  return piecesOf(wordSplit)
    .map((text, index) => ({ text, sound: sounds[index] ?? '', audio: chunkAudios[index] }))
    .filter(({ text }) => text.trim())
}

/** What of a word's record is read and heard in the accent of the textbook. */
export function pronunciationOf(word: WordPronunciation, mode: PronunciationMode) {
  const british = mode === 1
  const chunks = chunksOf(word.wordSplit)
  const phonetics = (british ? word.phoneticBritishSplit : word.phoneticAmericanSplit) || ''
  return {
    accent: british ? '英' : '美',
    phonetic: (british ? word.phoneticBritish : word.phoneticAmerican) || '',
    /** There is a recording of the word, though perhaps in the other accent. */
    isSpoken: !!word.wordAudioVoList?.length,
    /** The model audio; empty when this accent has none. */
    audio: word.wordAudioVoList?.find(({ type }) => type === mode)?.url ?? '',
    chunkAudios: ((british ? word.wordBritishSplitAudioVOList : word.wordAmericanSplitAudioVOList) ?? []).map(
      (audio) => audio?.audioPath || '',
    ),
    chunks,
    /** Each phonetic part with the chunk that it sounds. */
    parts: phonetics
      .split('/')
      .filter((part) => part.trim())
      .map((phonetic, index) => ({ phonetic, chunk: chunks[index] ?? '' })),
  }
}

export type Pronunciation = ReturnType<typeof pronunciationOf>
