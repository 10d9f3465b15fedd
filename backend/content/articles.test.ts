/*
 * Checks the content of the article files, and then the parser that reads them. The first group
 * works on the articles that are loaded on import, so a file that can't be parsed stops the whole
 * run before any test starts. It looks for articles with known faults and for textbooks without
 * articles. The second group feeds a small article, kept in a string, to readArticle and then
 * spoils it in one place at a time.
 */
import { describe, expect, test } from 'vitest'
import { bookById, books, type Unit } from '.'
import { hasEmoji } from '../media/draw'
import { articles, countWords, readArticle, sentencesOf, textOf, type Article } from './articles'

/**
 * It has no "g" flag, so test() keeps no position between calls and the pattern can be shared by
 * the checks.
 */
const CHINESE = /\p{Script=Han}/u
/** A child must be able to read a sentence aloud within ten seconds, the length of a recording. */
const MAX_WORDS_PER_SENTENCE = 16
/** The textbooks with an article for each of their units. */
const FULL_BOOKS = [4101, 4102]

const setsOf = (article: Article) => [article.readingQuestions, article.sentenceQuestions]
/**
 * NaN is no integer, so a difficulty or grade type that isn't a number counts as out of range too.
 */
const isIntegerBetween = (value: number, min: number, max: number) => Number.isInteger(value) && value >= min && value <= max

describe('articles', () => {
  // Each key completes the test name "none ...", and its function returns true for an article with
  // that fault. Of two articles with the same English title, the later one is reported, because
  // find() stops at the first. Key words are compared with those of the unit as objects, not by
  // name. Answers at the positions 1, 2, 2, 1, 1 are a fault, since a set must use at least three
  // positions.
  const faults: Record<string, (article: Article) => boolean> = {
    'lacks a title, or has the title of another article': (article) =>
      !CHINESE.test(article.title) || articles.find(({ englishTitle }) => englishTitle === article.englishTitle) !== article,
    'has a difficulty or grade type out of range': ({ difficulty, gradeType }) => !isIntegerBetween(difficulty, 1, 5) || !isIntegerBetween(gradeType, 0, 1),
    'has a cover that cannot be drawn': ({ cover }) => cover.drawings.length > 3 || !cover.drawings.every(hasEmoji),
    'has fewer than four key words of its unit': ({ words, unit }) =>
      words.filter((word) => unit.groups.some((group) => group.words.includes(word))).length < 4,
    'has a key word that its text lacks': (article) => article.words.some(({ name }) => !new RegExp(`\\b${name}\\b`).test(textOf(article))),
    'has fewer than 6 or more than 16 sentences': (article) => !isIntegerBetween(sentencesOf(article).length, 6, 16),
    'has a sentence too long to read aloud': (article) =>
      sentencesOf(article).some(({ english }) => countWords(english) > MAX_WORDS_PER_SENTENCE),
    'has a sentence with unusual characters or without an end': (article) =>
      sentencesOf(article).some(({ english }) => !/^[ -~]+[.!?]"?$/.test(english)),
    'has a translation or analysis without Chinese': (article) =>
      sentencesOf(article).some(({ chinese, analysis }) => !CHINESE.test(chinese) || !CHINESE.test(analysis)),
    'has other than five questions of each kind': (article) => setsOf(article).some((set) => set.length !== 5),
    'has a question without three or four different options': (article) =>
      setsOf(article)
        .flat()
        .some(({ options }) => !isIntegerBetween(options.length, 3, 4) || new Set(options).size < options.length),
    'has an explanation without Chinese': (article) =>
      setsOf(article)
        .flat()
        .some(({ explanation }) => !CHINESE.test(explanation)),
    'has right options at only one or two positions, so that a child could guess them': (article) =>
      setsOf(article).some((set) => new Set(set.map(({ answer }) => answer)).size < 3),
  }
  test.each(Object.entries(faults))('none %s', (_, isFaulty) => {
    // Comparing the titles with an empty list makes a failure name the faulty articles.
    expect(articles.filter(isFaulty).map(({ englishTitle }) => englishTitle)).toEqual([])
  })

  test('every textbook has an article, and the first two have one for every unit', () => {
    // Units are compared by identity, which works because readArticle takes the unit from the book
    // itself instead of copying it.
    const hasArticle = (unit: Unit) => articles.some((article) => article.unit === unit)
    const bareBooks = books.filter(({ units }) => !units.some(hasArticle))
    const bareUnits = FULL_BOOKS.flatMap((id) => bookById(id)!.units).filter((unit) => !hasArticle(unit))
    // Both lists are joined into one check, so a failure shows the names of the books and units
    // that lack an article.
    expect([...bareBooks, ...bareUnits].map(({ name }) => name)).toEqual([])
  })
})

describe('reading a file', () => {
  // The marks of this question read "-+>", which makes the second option the answer.
  const QUESTION = 'Who?\n- A dog.\n+ A cat.\n> 是猫。'
  // The empty line before "Three." begins the second paragraph. The same question stands in both
  // quizzes.
  const FILE = `# Hi | 你好\ndifficulty: 2\ngradeType: 0\ncover: room | cat\nwords: cat
## Text\nOne. | 一 | 甲\nTwo. | 二 | 乙\n\nThree. | 三 | 丙\n## Reading questions\n${QUESTION}\n## Sentence questions\n${QUESTION}`

  test('the ids of sentences continue from one paragraph to the next, and the marked option is the answer', () => {
    const { id, paragraphs, readingQuestions } = readArticle('4101-02-1.txt', FILE)
    // Unit 2 of book 4101 has the id 4101002, and the 1 at the end is the article's position in
    // that unit.
    expect(id).toBe(41010021)
    expect(paragraphs.map((sentences) => sentences.map((sentence) => sentence.id - id * 100))).toEqual([[1, 2], [3]])
    expect(readingQuestions).toMatchObject([{ title: 'Who?', options: ['A dog.', 'A cat.'], answer: 2, explanation: '是猫。' }])
  })

  // The first row leaves no right option and the second makes two. The third takes the analysis
  // from a sentence, and the fourth names an unknown word.
  test.each([
    ['+ A cat.', '- A cat.', 'one of them right'],
    ['- A dog.', '+ A dog.', 'one of them right'],
    [' | 乙', '', 'sentence | translation | parts'],
    ['words: cat', 'words: cats', '"cats" is no word'],
  ])('a file with "%s" replaced by "%s" is refused', (right, wrong, fault) => {
    // With a string as its pattern, replace() changes only the first match. The reading question
    // is spoiled while the sentence question stays valid, and the error message only has to
    // contain the given text.
    expect(() => readArticle('4101-02-1.txt', FILE.replace(right, wrong))).toThrow(fault)
  })
})
