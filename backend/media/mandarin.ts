import loadSpeechProgram from '@echogarden/espeak-ng-emscripten'
import { trimAndNormalise, type Recording } from './recording'

/* The Mandarin voice. Its data is large, so this file is only imported when the first Chinese text has to be spoken. */

const speechProgram = new (await loadSpeechProgram()).eSpeakNGWorker()
// "f3" is a woman's voice, like the English one.
speechProgram.set_voice('sit/cmn-Latn-pinyin+f3')
// Words per minute: slow enough for children.
speechProgram.set_rate(135)

/** The pinyin of texts that the program would otherwise read as English. "xi5ong2" is "xiong", a syllable that the program lacks. */
const RESPELLINGS: Record<string, string> = { 熊: 'xi5ong2', 雄: 'xi5ong2', 一会儿: 'yi2 hui4er5', T恤: 'ti1 xu4' }

const respell = (text: string) =>
  Object.entries(RESPELLINGS).reduce((result, [written, pinyin]) => result.replaceAll(written, ` ${pinyin} `), text)

/** Returns the phonetic transcription of a text. "(en)" precedes each part that is not read as Mandarin. */
export const phonemesOf = (text: string) => speechProgram.synthesize_ipa(respell(text)).ipa

export function sayChinese(text: string): Recording {
  const samples: number[] = []
  speechProgram.synthesize(respell(text), (part) => void samples.push(...part))
  return { rate: 22050, samples: trimAndNormalise(Float32Array.from(samples, (sample) => sample / 32768)) }
}
