import type { UnitTestWord } from '@/api/unitTest'
import type { PronunciationMode } from '@/api/wordGroupRecord'

/** Empty when the word has none in this accent: the other accent never stands in. */
export const recordingOf = (word: UnitTestWord | undefined, accent: PronunciationMode) =>
  word?.wordAudioVoList?.find(({ type }) => type === accent)?.url ?? ''
