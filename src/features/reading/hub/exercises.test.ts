/*
 * Checks which exercises an article offers, which address its translation opens, and that special
 * characters survive being written into an address and parsed again.
 */
import { expect, test } from 'vitest'
import { parseUrl } from '@/phone/routes'
import { exercisesOf, keyWordUrl } from './exercises'

test.each([
  [{}, '阅读练习 分句朗读'],
  [{ gradeType: 0 }, '阅读练习 分句朗读'],
  [{ gradeType: 2 }, '文章翻译 阅读练习 分句朗读 句型分析'],
])('%j has the exercises %s', (article, names) => {
  expect(exercisesOf(article, '7').map(({ name }) => name)).toEqual(names.split(' '))
})

test.each([
  [1, 'comparison?ids=7'],
  ['1', 'comparison?ids=7'],
  ['0', 'article-translation?id=7'],
  ['yes', 'article-translation?id=7'],
  [undefined, 'article-translation?id=7'],
])('with sentenceTranslate %j, the first exercise opens %s', (saved, target) => {
  // `Number` turns "yes" and undefined into NaN, which is falsy like 0, so they open the plain
  // translation.
  expect(exercisesOf({ gradeType: 1, sentenceTranslate: saved as number }, '7')[0]!.url).toBe(`/ai-reading/${target}`)
})

test('an id or a word with characters such as "&" can be passed in an address', () => {
  expect(parseUrl(keyWordUrl('a&b', 'R&B = 100%')).query).toEqual({ id: 'a&b', word: 'R&B = 100%' })
  // The id is the last parameter in each address; the quizzes have `mode` before it.
  expect(exercisesOf({ gradeType: 1 }, 'a&b').map(({ url }) => Object.values(parseUrl(url).query).at(-1))).toEqual(Array(4).fill('a&b'))
})
