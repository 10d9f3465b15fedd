import { senseOf, type Word } from '../content'

/** British or American, numbered as the records of the back-end number them. */
export type Accent = 1 | 2

/** No word or sentence of the app comes near it. Much longer ones would keep the speaker from the next child's word. */
const LONGEST_TEXT = 120

/** Where the static-file host has `text` spoken: a word or a sentence. */
export const audioOf = (text: string, accent: Accent = 1) => `speech/${accent}/text/${encodeURIComponent(text)}.mp3`

/** Where it has a sound written in phonetic symbols, "əʊ". */
export const soundAudioOf = (symbols: string, accent: Accent = 1) => `speech/${accent}/sound/${encodeURIComponent(symbols)}.mp3`

/** Where it has the sound of one of a word's chunks. */
export const chunkAudioOf = (word: Word, index: number, accent: Accent = 1) =>
  soundAudioOf((accent === 1 ? word.britishChunks : word.americanChunks).split('/')[index] ?? '', accent)

/** Where it has a word's meaning read in Chinese, with a rest between two senses. */
export const meaningAudioOf = (paraphrase: string) =>
  `speech/1/chinese/${encodeURIComponent(senseOf({ paraphrase }).replaceAll('；', '。'))}.mp3`

/** Each kind of clip needs at least one such sign. */
const SAYABLE = { text: /[a-z\d]/i, sound: /\p{L}/u, chinese: /\p{sc=Han}/u }

/** What the clip under such a path says; undefined when there is nothing to say. Both accents share one voice. */
export function utteranceAt(path: string) {
  const [, folder, said = ''] = /^speech\/[12]\/(text|sound|chinese)\/(.+)\.mp3$/.exec(path) ?? []
  const kind = folder as keyof typeof SAYABLE | undefined
  return kind && SAYABLE[kind].test(said) && said.length <= LONGEST_TEXT ? { kind, said } : undefined
}
