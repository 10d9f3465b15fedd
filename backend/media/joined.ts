/*
 * The recording of a whole text: its sentences, each spoken by itself and laid into a stretch of its own.
 * The stretches follow from the text alone, so a record can tell its times before anything has been spoken.
 */

/** Milliseconds from the beginning of the recording. */
interface Stretch {
  start: number
  end: number
}

/** Silence at both ends of a stretch: players enter it up to half a second late, and leave it as much too early. */
export const MARGIN = 600
/** To the reader, a start of 0 means that a sentence has none. */
const FIRST_START = 100

const count = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0

/** Milliseconds that the speaker is given for a sentence; what takes longer is said a little faster. */
function roomFor(sentence: string) {
  const room = 450 + 72 * count(sentence, /\p{L}/gu) + 600 * count(sentence, /\d/g) + 250 * count(sentence, /[,;:.!?]\W*\w/g)
  return Math.ceil(room / 100) * 100
}

export function stretchesOf(sentences: string[]): Stretch[] {
  let end = FIRST_START
  return sentences.map((sentence) => ({ start: end, end: (end += MARGIN + roomFor(sentence) + MARGIN) }))
}

/** Where every file host has the sentences spoken one after the other, what the speaker is told, and the stretch of each. */
export function joinedRecordingOf(sentences: string[]) {
  const said = sentences.map((sentence) => sentence.replaceAll('\n', ' ')).join('\n')
  return { path: `speech/joined/${Buffer.from(said).toString('base64url')}.mp3`, said, stretches: stretchesOf(sentences) }
}
