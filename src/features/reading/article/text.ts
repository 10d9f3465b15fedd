import type { AiReadingArticle } from '@/api/aiReading'

const TOKEN = /\w+(?:[-']\w+)*|\S/gu
const PUNCTUATION = /^[!-/:-@[-`{-~，。！？、；：（）【】《》｛｝—…·]$/
/** A sentence is highlighted when the recording is less than this time away from the sentence's start. */
const MAX_START_DISTANCE = 500

/** Splits an English line into words and punctuation marks. `gap`: whether to show a space before it. */
export const splitWithPunctuation = (line?: string | null) =>
  (line?.match(TOKEN) ?? []).map((text, index) => ({ text, gap: index > 0 && !PUNCTUATION.test(text) }))

/**
 * Returns the sentence that starts about `ms` milliseconds after the beginning of the recording. If several sentences start around that
 * time, those of the last paragraph win, and among these the first.
 */
export const sentenceStartingAt = (paragraphs: AiReadingArticle['paragraphs'], ms: number) =>
  paragraphs
    .flatMap(({ sentences }) => sentences?.find(({ englishStartTime: start }) => start && Math.abs(start - ms) < MAX_START_DISTANCE) ?? [])
    .at(-1)
