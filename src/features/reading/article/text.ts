import type { AiReadingArticle } from '@/api/aiReading'

const TOKEN = /\w+(?:[-']\w+)*|\S/gu
const PUNCTUATION = /^[!-/:-@[-`{-~，。！？、；：（）【】《》｛｝—…·]$/
/** A sentence lights up when the recording is this near to its start, in ms. */
const NEAR = 500

/** The words and signs of an English line; a gap stands before each but the first and the punctuation marks. */
export const splitWithPunctuation = (line?: string | null) =>
  (line?.match(TOKEN) ?? []).map((text, index) => ({ text, gap: index > 0 && !PUNCTUATION.test(text) }))

/** The sentence that begins at `ms` of the recording: of each paragraph the first that does, and of those the last. */
export const sentenceStartingAt = (paragraphs: AiReadingArticle['paragraphs'], ms: number) =>
  paragraphs.flatMap(({ sentences }) => sentences?.find(({ englishStartTime: start }) => start && Math.abs(start - ms) < NEAR) ?? []).at(-1)
