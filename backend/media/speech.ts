import type { Word } from '../content'

/** British or American, numbered as the records of the back-end number them. */
export type Accent = 1 | 2

const LONGEST_TEXT = 600

/** Where the static-file host has `text` spoken: a word or a sentence. */
export const audioOf = (text: string, accent: Accent = 1) => `speech/${accent}/text/${encodeURIComponent(text)}.mp3`

/** Where it has a sound written in phonetic symbols, "əʊ". */
export const soundAudioOf = (symbols: string, accent: Accent = 1) => `speech/${accent}/sound/${encodeURIComponent(symbols)}.mp3`

/** Where it has the sound of one of a word's chunks. */
export const chunkAudioOf = (word: Word, index: number, accent: Accent = 1) =>
  soundAudioOf((accent === 1 ? word.britishChunks : word.americanChunks).split('/')[index] ?? '', accent)

/** What the clip under such a path says; undefined when there is nothing to say. Both accents share one voice. */
export function utteranceAt(path: string): { kind: 'text' | 'sound'; said: string } | undefined {
  const [, kind, said = ''] = /^speech\/[12]\/(text|sound)\/(.+)\.mp3$/.exec(path) ?? []
  const sayable = kind === 'text' ? /[a-z\d]/i : /\p{L}/u
  return sayable.test(said) && said.length <= LONGEST_TEXT ? { kind: kind as 'text' | 'sound', said } : undefined
}
