import { senseOf, type Word } from '../content'

/** 1 British, 2 American. */
export type Accent = 1 | 2

/** Longer texts are not spoken: they would delay the words that children are waiting for. The app's own texts are much shorter. */
const MAX_TEXT_LENGTH = 120

/* Paths of recordings on the static-file host. */

/** Returns the path of the recording of a word or a sentence. */
export const audioOf = (text: string, accent: Accent = 1) => `speech/${accent}/text/${encodeURIComponent(text)}.mp3`

/** Returns the path of the recording of phonetic symbols, such as "əʊ". */
export const soundAudioOf = (symbols: string, accent: Accent = 1) => `speech/${accent}/sound/${encodeURIComponent(symbols)}.mp3`

/** Returns the path of the recording of one chunk of a word, such as "phant" in "elephant". */
export const chunkAudioOf = (word: Word, index: number, accent: Accent = 1) =>
  soundAudioOf((accent === 1 ? word.britishChunks : word.americanChunks).split('/')[index] ?? '', accent)

/** Returns the path of a recording that reads a word's meaning in Chinese, with a pause between two senses. */
export const meaningAudioOf = (paraphrase: string) =>
  `speech/1/chinese/${encodeURIComponent(senseOf({ paraphrase }).replaceAll('；', '。'))}.mp3`

/** A text of each kind must contain at least one such character: there is nothing to say in "?!". */
const SPEAKABLE = { text: /[a-z\d]/i, sound: /\p{L}/u, chinese: /\p{sc=Han}/u }

/** Returns what the recording under `path` says, or undefined if there is no such recording. Both accents have the same voice. */
export function utteranceAt(path: string) {
  const [, folder, content = ''] = /^speech\/[12]\/(text|sound|chinese)\/(.+)\.mp3$/.exec(path) ?? []
  const kind = folder as keyof typeof SPEAKABLE | undefined
  return kind && SPEAKABLE[kind].test(content) && content.length <= MAX_TEXT_LENGTH ? { kind, content } : undefined
}
