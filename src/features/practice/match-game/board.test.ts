/*
 * Checks how cards are dealt and what taps do to a board. Boards are compared by the texts on
 * their cards. `tapCard` returns a new board where something changes, so the tests carry the
 * returned one along.
 */
import { expect, test } from 'vitest'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { dealCards, isCleared, tapCard, type Board } from './board'

const word = (wid: number, name: string, ...meanings: string[]) =>
  ({ wid, name, wordParaphraseVoList: meanings.map((paraphrase) => ({ paraphrase })) }) as WordPronunciation

/** With this `random`, `shuffle` changes nothing. */
const unshuffled = () => 0.999

/**
 * Only two of these words get cards: "mute" has no meaning and "blank" an empty one. Of the two
 * meanings of "cat", the first is used. A full board thus has four cards.
 */
const words = [word(1, 'cat', '猫', '猫科动物'), word(2, 'dog', '狗'), word(3, 'mute'), word(4, 'blank', '')]
const texts = ({ leftWords, rightWords }: Board) => [leftWords, rightWords].map((cards) => cards.map(({ displayText }) => displayText))

test('each word with a meaning gets two cards, in two columns of equal length', () => {
  // In dealing order, the cards are cat, 猫, dog, 狗. The first half becomes the left column, so
  // here each pair shares a column.
  expect(texts(dealCards(words, unshuffled))).toEqual([
    ['cat', '猫'],
    ['dog', '狗'],
  ])
  const [left, right] = texts(dealCards(words)) as [string[], string[]]
  // This deal is really shuffled, so only the column length and the set of texts are certain.
  expect(left).toHaveLength(2)
  expect([...left, ...right].sort()).toEqual(['cat', 'dog', '狗', '猫'])
})

test.each([
  { taps: ['cat'], outcome: 'selected', left: 4 },
  { taps: ['cat', '猫'], outcome: 'paired', left: 2 },
  { taps: ['狗', 'dog'], outcome: 'paired', left: 2 },
  { taps: ['cat', 'cat'], outcome: 'mismatched', left: 4 },
  { taps: ['cat', 'dog'], outcome: 'mismatched', left: 4 },
  { taps: ['cat', '狗'], outcome: 'mismatched', left: 4 },
  // After a mismatch, no card is selected.
  { taps: ['cat', '狗', '猫'], outcome: 'selected', left: 4 },
  // A double tap on the second card: its first tap has removed the card.
  { taps: ['cat', '猫', '猫'], outcome: 'gone', left: 2 },
  { taps: ['cat', '猫', '猫', 'dog', '狗'], outcome: 'paired', left: 0 },
])('$taps: $outcome', ({ taps, outcome, left }) => {
  let board = dealCards(words)
  // Collected before the first tap, so that a card can be tapped again after it has left the
  // board.
  const cards = [...board.leftWords, ...board.rightWords]
  let last: string | undefined
  for (const text of taps)
    [board, last] = tapCard(
      board,
      cards.find(({ displayText }) => displayText === text)!,
    )
  expect(last).toBe(outcome)
  expect(texts(board).flat()).toHaveLength(left)
  expect(isCleared(board)).toBe(left === 0)
  expect(board.selected !== undefined).toBe(outcome === 'selected')
})

test('cards of words with the same `wid` are removed together', () => {
  const board = dealCards([word(7, 'colour', '颜色'), word(7, 'color', '颜色')], unshuffled)
  // Selects "colour" and taps the meaning of "color". Both have the `wid` 7, so they pair, and all
  // four cards go.
  const [next] = tapCard({ ...board, selected: board.leftWords[0] }, board.rightWords[1]!)
  expect(isCleared(next)).toBe(true)
})
