import { shuffle } from '@/shared/study/shuffle'

/** A word with the punctuation that follows it. Punctuation before the first word is an entry without a word. */
export interface WordBlock {
  text: string
  punct: string
  /** Its position among the sentence's entries. */
  originalIndex: number
}

export interface CutSentence {
  /** The entries in the sentence's order; those with a word are its answer slots. */
  oldlist: WordBlock[]
  /** The pool: the entries with a word, shuffled. */
  newlist: WordBlock[]
}

/** The block in each slot, by the slot's position among the entries. */
export type Placed = (WordBlock | undefined)[]

const TOKEN = /(?<word>[\w\u4e00-\u9fa5']+)|[，。！？!?.,:;]+/g

const normalizeSentenceForTokenize = (content?: string | null) =>
  (content ?? '')
    .replace(/[\u2018-\u201b\u02bc\uff07]/g, "'")
    .replace(/\s+/g, ' ')
    .trim()

export function shuffleWords(content: string | null | undefined, random = Math.random): CutSentence {
  const oldlist: WordBlock[] = []
  for (const token of normalizeSentenceForTokenize(content).matchAll(TOKEN)) {
    const word = token.groups?.word
    if (word || !oldlist.length) oldlist.push({ text: word ?? '', punct: '', originalIndex: oldlist.length })
    if (!word) oldlist.at(-1)!.punct += token[0]
  }
  return { oldlist, newlist: shuffle(slotsOf(oldlist), random) }
}

const slotsOf = (entries: WordBlock[]) => entries.filter(({ text }) => text)

/** Where the next block goes; nothing when the attempt is complete. */
export const firstEmptySlot = (entries: WordBlock[], placed: Placed) => slotsOf(entries).find((slot) => !placed[slot.originalIndex])

/** Blocks with the same text fit each other's slots. */
export const fits = (slot: WordBlock, placed: Placed) => placed[slot.originalIndex]?.text === slot.text

export const countWrongSlots = (entries: WordBlock[], placed: Placed) => slotsOf(entries).filter((slot) => !fits(slot, placed)).length

/** The wrong slots that a sentence took on average decide the level's stars. */
export function starsFor(wrongSlots: number, sentences: number) {
  const average = wrongSlots / sentences
  if (average <= 10) return 3
  return average <= 40 ? 2 : 1
}
