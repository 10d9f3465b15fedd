import { shuffle } from '@/shared/study/shuffle'

/** A word with the punctuation after it. If a sentence begins with punctuation, its first block contains only that, and no word. */
export interface WordBlock {
  text: string
  punct: string
  /** Its index in `oldlist`. */
  originalIndex: number
}

export interface CutSentence {
  /** All blocks in the order of the sentence. Each block with a word is a slot that the child must fill. */
  oldlist: WordBlock[]
  /** The words to choose from: the blocks with a word, shuffled. */
  newlist: WordBlock[]
}

/** The word in each slot, by the `originalIndex` of the slot. Undefined if the slot is empty. */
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

/** Returns the slot for the next word, or undefined if all slots are filled. */
export const firstEmptySlot = (entries: WordBlock[], placed: Placed) => slotsOf(entries).find((slot) => !placed[slot.originalIndex])

/** Returns whether the word in the slot is right. Equal words of a sentence can be exchanged. */
export const isSlotRight = (slot: WordBlock, placed: Placed) => placed[slot.originalIndex]?.text === slot.text

export const countWrongSlots = (entries: WordBlock[], placed: Placed) =>
  slotsOf(entries).filter((slot) => !isSlotRight(slot, placed)).length

/** Returns the stars for a level: they depend on the average number of wrong slots for each sentence. */
export function starsFor(wrongSlots: number, sentences: number) {
  const average = wrongSlots / sentences
  if (average <= 10) return 3
  return average <= 40 ? 2 : 1
}
