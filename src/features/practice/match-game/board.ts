import type { WordPronunciation } from '@/api/wordGroupRecord'
import { shuffle } from '@/shared/study/shuffle'

/** A word, or its meaning. Both cards of a word carry its `wid`. */
export interface MatchCard extends WordPronunciation {
  type: 'english' | 'chinese'
  displayText: string
  /** Tells it from all other cards of the game. */
  key: number
}

export interface Board {
  leftWords: MatchCard[]
  rightWords: MatchCard[]
  selected?: MatchCard
}

/** Lays out two cards for each word that has a meaning, in any order: a pair may share a column. */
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

/** 'gone': the card had left the board before its turn came. */
type Outcome = 'selected' | 'paired' | 'missed' | 'gone'

/** What a tap does to the board that the tap before it has left. */
export function tapCard(board: Board, card: MatchCard): [Board, Outcome] {
  const { leftWords, rightWords, selected } = board
  if (!leftWords.includes(card) && !rightWords.includes(card)) return [board, 'gone']
  if (!selected) return [{ leftWords, rightWords, selected: card }, 'selected']
  if (selected.wid !== card.wid || selected.type === card.type) return [{ leftWords, rightWords }, 'missed']
  const others = (cards: MatchCard[]) => cards.filter(({ wid }) => wid !== card.wid)
  return [{ leftWords: others(leftWords), rightWords: others(rightWords) }, 'paired']
}
