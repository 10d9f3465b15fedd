import type { WordPronunciation } from '@/api/wordGroupRecord'
import { shuffle } from '@/shared/study/shuffle'

/** A card with a word or its meaning. Both cards of a word have its `wid`. */
export interface MatchCard extends WordPronunciation {
  type: 'english' | 'chinese'
  displayText: string
  /** Unique on the board. */
  key: number
}

export interface Board {
  leftWords: MatchCard[]
  rightWords: MatchCard[]
  selected?: MatchCard
}

/** Deals two cards for each word that has a meaning. They are shuffled: both may be in the same column. */
export function dealCards(words: readonly WordPronunciation[], random?: () => number): Board {
  const cards = words.flatMap((word, index): MatchCard[] => {
    const meaning = word.wordParaphraseVoList?.[0]?.paraphrase
    if (!meaning) return []
    return [
      { ...word, type: 'english', displayText: word.name, key: 2 * index },
      { ...word, type: 'chinese', displayText: meaning, key: 2 * index + 1 },
    ]
  })
  const mixed = shuffle(cards, random)
  return { leftWords: mixed.slice(0, cards.length / 2), rightWords: mixed.slice(cards.length / 2) }
}

export const isCleared = ({ leftWords, rightWords }: Board) => !leftWords.length && !rightWords.length

/** 'gone': an earlier tap has already removed the card. */
type Outcome = 'selected' | 'paired' | 'mismatched' | 'gone'

/** Returns the board after a tap on `card`, and what the tap has done. */
export function tapCard(board: Board, card: MatchCard): [Board, Outcome] {
  const { leftWords, rightWords, selected } = board
  if (!leftWords.includes(card) && !rightWords.includes(card)) return [board, 'gone']
  if (!selected) return [{ leftWords, rightWords, selected: card }, 'selected']
  if (selected.wid !== card.wid || selected.type === card.type) return [{ leftWords, rightWords }, 'mismatched']
  const withoutPair = (cards: MatchCard[]) => cards.filter(({ wid }) => wid !== card.wid)
  return [{ leftWords: withoutPair(leftWords), rightWords: withoutPair(rightWords) }, 'paired']
}
