import type { PronunciationMode, WordPronunciation } from '@/api/wordGroupRecord'

/** The path of a word's recording in that accent; empty when it has none. */
export const recordingIn = (recordings: WordPronunciation['wordAudioVoList'] | undefined, accent: PronunciationMode) =>
  recordings?.find(({ type }) => Number(type) === accent)?.url ?? ''
