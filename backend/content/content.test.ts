/*
 * Checks the loaded vocabulary and textbooks, so a mistake in the content fails here as well as
 * one in the code that builds it. The word tests filter the words with a table of fault checks and
 * compare the names left over with an empty list, so a failure names the faulty words. The
 * textbook tests walk through the levels of the books on offer and of the long book, and look each
 * one up again by its id.
 */
import { describe, expect, test } from 'vitest'
import { hasEmoji } from '../media/draw'
import { bookById, books, categories, chunksOf, groupById, groupsOf, longBook, wordById, type Word } from '.'

const words = categories.flatMap((category) => category.words)
/**
 * Keeps the second and later occurrences: a, b, a gives a. Objects are compared by identity, so
 * two separate words with equal fields don't count as duplicates.
 */
const duplicates = <Value>(values: Value[]) => values.filter((value, index) => values.indexOf(value) !== index)

describe('words', () => {
  const faults: Record<string, (word: Word) => boolean> = {
    'has an empty field': ({ name, british, american, paraphrase, example, exampleTranslation }) =>
      ![name, british, american, paraphrase, example, exampleTranslation].every(Boolean),
    'has no drawing': ({ icon }) => !hasEmoji(icon),
    'has chunks that spell something else': (word) => !!word.chunks && chunksOf(word).join('') !== word.name,
    'has phonetics with more or fewer chunks than its spelling': (word) =>
      !!word.chunks && [word.britishChunks, word.americanChunks].some((cut) => cut.split('/').length !== chunksOf(word).length),
    'has phonetics with other than phonetic symbols': ({ british, american }) => /[^a-zæɑɒɔəɜɪʊʌŋθðʃʒːˈˌ]/.test(british + american),
    'has an example that does not contain the word': ({ name, example }) => !example.toLowerCase().includes(name.toLowerCase()),
  }
  test.each(Object.entries(faults))('none %s', (_, isFaulty) => {
    expect(words.filter(isFaulty).map(({ name }) => name)).toEqual([])
  })

  test('each occurs once and has its own id', () => {
    expect(duplicates(words.map(({ name }) => name))).toEqual([])
    // The lookup map keeps the later of two words with the same id, so the earlier one gets the
    // other word back and is listed here.
    expect(words.filter((word) => wordById(word.id) !== word)).toEqual([])
  })

  test('categories have drawings', () => expect(categories.filter(({ icon }) => !hasEmoji(icon))).toEqual([]))
})

describe('textbooks', () => {
  test('levels have five to seven words, none twice, and are found by their id', () => {
    for (const level of [...books, longBook].flatMap(groupsOf)) {
      expect(level.words.length, `${level.id}`).toBeGreaterThanOrEqual(5)
      expect(level.words.length, `${level.id}`).toBeLessThanOrEqual(7)
      expect(duplicates(level.words), `${level.id}`).toEqual([])
      // Ids must be unique across all books, not just within one: a later level with the same id
      // would replace this one in the shared map.
      expect(groupById(level.id)).toBe(level)
    }
  })

  test('the books exist that the app treats specially', () => {
    expect([600, 4231, 4232].map((id) => bookById(id)?.subjectId)).toEqual([401, 401, 401])
  })

  test('the book for performance tests is not offered', () => expect(books).not.toContain(longBook))
})
