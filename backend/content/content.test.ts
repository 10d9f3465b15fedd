import { describe, expect, test } from 'vitest'
import { hasDrawing } from '../media/draw'
import { bookById, books, categories, chunksOf, groupById, groupsOf, longBook, wordById, type Word } from '.'

const words = categories.flatMap((category) => category.words)
const twice = <Value>(values: Value[]) => values.filter((value, index) => values.indexOf(value) !== index)

describe('words', () => {
  const faults: Record<string, (word: Word) => boolean> = {
    'has an empty field': ({ name, british, american, paraphrase, example, exampleTranslation }) =>
      ![name, british, american, paraphrase, example, exampleTranslation].every(Boolean),
    'has no drawing': ({ icon }) => !hasDrawing(icon),
    'has chunks that spell something else': (word) => !!word.chunks && chunksOf(word).join('') !== word.name,
    'has phonetics cut at other places': (word) =>
      !!word.chunks && [word.britishChunks, word.americanChunks].some((cut) => cut.split('/').length !== chunksOf(word).length),
    'has phonetics with other than phonetic symbols': ({ british, american }) => /[^a-zæɑɒɔəɜɪʊʌŋθðʃʒːˈˌ]/.test(british + american),
    'has an example without it': ({ name, example }) => !example.toLowerCase().includes(name.toLowerCase()),
  }
  test.each(Object.entries(faults))('none %s', (_, isFaulty) => {
    expect(words.filter(isFaulty).map(({ name }) => name)).toEqual([])
  })

  test('each stands once, under an id of its own', () => {
    expect(twice(words.map(({ name }) => name))).toEqual([])
    expect(words.filter((word) => wordById(word.id) !== word)).toEqual([])
  })

  test('categories have drawings', () => expect(categories.filter(({ icon }) => !hasDrawing(icon))).toEqual([]))
})

describe('textbooks', () => {
  test('levels have five to seven words, none twice, and are found by their id', () => {
    for (const level of [...books, longBook].flatMap(groupsOf)) {
      expect(level.words.length, `${level.id}`).toBeGreaterThanOrEqual(5)
      expect(level.words.length, `${level.id}`).toBeLessThanOrEqual(7)
      expect(twice(level.words), `${level.id}`).toEqual([])
      expect(groupById(level.id)).toBe(level)
    }
  })

  test('the books that the app treats in a way of their own exist', () => {
    expect([600, 4231, 4232].map((id) => bookById(id)?.subjectId)).toEqual([401, 401, 401])
  })

  test('the book for measuring is in no list', () => expect(books).not.toContain(longBook))
})
