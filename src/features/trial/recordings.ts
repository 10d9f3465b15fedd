import type { PronunciationMode, WordPronunciation } from '@/api/wordGroupRecord'

/** Returns the path of a word's recording in an accent, or '' if there is none. */
export const recordingIn = (recordings: WordPronunciation['wordAudioVoList'] | undefined, accent: PronunciationMode) =>
  recordings?.find(({ type }) => Number(type) === accent)?.url ?? ''
