import { expect, test } from 'vitest'
import type { TrialWord } from '@/api/experience'
import { afterAnswer, askedWord, startQuiz } from './quiz'

/** Returns a group with a word for each letter. The word "x" has no right meaning, so the quiz can't ask for it. */
const group = (names: string) =>
  [...names].map((wordName) => ({ wordName, paraphraseVoList: [{ paraphrase: '', flag: Number(wordName !== 'x') }] }) as TrialWord)

/**
 * Columns: the words of the group, how many of them are skipped, and the words in the order in which they are asked. In the last column, a
 * capital letter stands for a wrong answer, and a space separates two sets.
 */
test.each([
  ['ab', 0, 'abab'],
  ['abcde', 0, 'abcabc dede'],
  ['abcde', 0, 'aBbcabc dbedbe'],
  ['abcde', 0, 'aBbcabc dbedBbe bb'],
  ['abc', 0, 'abCcAabc acac'],
  ['abcde', 2, 'cdecde'],
  ['abc', 7, ''],
  ['axb', 0, 'abab'],
])('%s from %i is asked as %s', (names, startIndex, course) => {
  let quiz = startQuiz(group(names), startIndex)
  for (const letter of course.replaceAll(' ', '')) {
    expect(askedWord(quiz)?.wordName).toBe(letter.toLowerCase())
    const counted = quiz.finished.size
    quiz = afterAnswer(quiz, letter === letter.toLowerCase())
    expect(quiz.finished.size).toBeGreaterThanOrEqual(counted)
  }
  expect([askedWord(quiz), quiz.finished.size]).toEqual([undefined, names.length])
})
