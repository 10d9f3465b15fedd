/*
 * Recordings of several sentences, such as an article. Each sentence is spoken by itself, within a time slot of its own.
 * The slots are computed from the text alone, so the API can return their times before anything has been spoken.
 */

/** Milliseconds from the beginning of the recording. */
interface TimeSlot {
  start: number
  end: number
}

/** Silence at both ends of a time slot: the app may start up to half a second late and stop up to half a second early. */
export const SLOT_MARGIN = 600
/** Not 0, which the app takes for a missing start time. */
const FIRST_START = 100

const count = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0

/** Returns the milliseconds in which a sentence has to be spoken. If it takes longer, it is spoken faster. */
function speakingTimeOf(sentence: string) {
  const time = 450 + 72 * count(sentence, /\p{L}/gu) + 600 * count(sentence, /\d/g) + 250 * count(sentence, /[,;:.!?]\W*\w/g)
  return Math.ceil(time / 100) * 100
}

export function timeSlotsOf(sentences: string[]): TimeSlot[] {
  let end = FIRST_START
  return sentences.map((sentence) => ({ start: end, end: (end += SLOT_MARGIN + speakingTimeOf(sentence) + SLOT_MARGIN) }))
}

/** Returns the path of the recording on the file hosts, its text with one sentence a line, and the time slot of each sentence. */
export function joinedRecordingOf(sentences: string[]) {
  const text = sentences.map((sentence) => sentence.replaceAll('\n', ' ')).join('\n')
  return { path: `speech/joined/${Buffer.from(text).toString('base64url')}.mp3`, text, timeSlots: timeSlotsOf(sentences) }
}
