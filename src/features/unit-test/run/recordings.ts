import type { UnitTestWord } from '@/api/unitTest'
import type { PronunciationMode } from '@/api/wordGroupRecord'

/** Returns the path of the word's recording in this accent. Empty if there is none, even if the other accent has one. */
export const recordingOf = (word: UnitTestWord | undefined, accent: PronunciationMode) =>
  word?.wordAudioVoList?.find(({ type }) => type === accent)?.url ?? ''
