import loadSpeaker from '@echogarden/espeak-ng-emscripten'
import { trimmed, type Recording } from './recording'

/* The Mandarin voice. Its data is large: the studio fetches this file with the first Chinese text. */

const speaker = new (await loadSpeaker()).eSpeakNGWorker()
// A woman, as the English voice is, and slow enough for children.
speaker.set_voice('sit/cmn-Latn-pinyin+f3')
speaker.set_rate(135)

/** What the speaker would read as English, in pinyin that it knows. It lacks the syllable "xiong". */
const SPELLED_OUT: Record<string, string> = { 熊: 'xi5ong2', 雄: 'xi5ong2', 一会儿: 'yi2 hui4er5', T恤: 'ti1 xu4' }

const readable = (text: string) =>
  Object.entries(SPELLED_OUT).reduce((said, [signs, pinyin]) => said.replaceAll(signs, ` ${pinyin} `), text)

/** The sounds and tones of a text. "(en)" stands before whatever is not read as Mandarin. */
export const phonemesOf = (text: string) => speaker.synthesize_ipa(readable(text)).ipa

export function sayChinese(text: string): Recording {
  const samples: number[] = []
  speaker.synthesize(readable(text), (piece) => void samples.push(...piece))
  return { rate: 22050, samples: trimmed(Float32Array.from(samples, (sample) => sample / 32768)) }
}
