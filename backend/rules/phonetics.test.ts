/*
 * Checks the sound chart and the rules for storing lessons and granting coins. Lessons go through
 * the same calls as real ones, and the tests then read back the result, the chart or the parent's
 * coins. Each test creates its own parents, so scores and daily coin limits don't carry over
 * between them.
 */
import { expect, test } from 'vitest'
import { examplesOf, sounds } from '../content/sounds'
import { hasEmoji } from '../media/draw'
import { mouthOf } from '../media/video/mouth'
import { newParent } from '../state'
import { chartOf, lessonResult, saveScores, storeLesson } from './phonetics'

/**
 * Item ids count from 1 in the order of the scores; null means that the sound was not read.
 */
const sent = (useTime: number, ...scores: (number | null)[]) => ({
  phoneme: 0,
  useTime,
  phoneticDetailDTOS: scores.map((score, index) => ({ itemId: index + 1, score })),
})

test('the 48 symbols are in the order of the chart, each with a mouth, drawings and example words', { timeout: 30000 }, () => {
  const chart = chartOf(newParent('1'), '')
  const kinds = chart.map(({ itemType }) => itemType)
  for (const { relationWord } of chart) expect(relationWord).not.toMatch(/ (n|v|adj)\./)
  expect(kinds.join('')).toBe(['000001111111', '22222222', '3333344444', '3333344444', '34', '555', '667'].join(''))
  for (const sound of sounds) {
    expect(mouthOf(sound.symbol, 0, 1).width).toBeGreaterThan(0)
    expect(hasEmoji(sound.icon), sound.icon).toBe(true)
    for (const { letters, word } of examplesOf(sound)) {
      expect(word.name).toContain(letters)
      expect(word.british, word.name).toContain(sound.symbol)
      expect(hasEmoji(word.icon), word.icon).toBe(true)
    }
  }
})

test('a lesson brings a coin for each sound that was read well, and saving the scores alone brings none', () => {
  const parent = newParent('2')
  const id = storeLesson(parent, sent(150, 100, 40, null))
  saveScores(parent, sent(0, 100, 40))
  // The unread third sound is left out: (100 + 40) / 2 gives the rate 70, and 70 / 20 rounds up to
  // 4 stars.
  expect(lessonResult(`${parent.id}`, `${id}`)).toMatchObject({ number: 2, rate: 70, star: 4, useTime: 3, integralNumber: 1 })

  storeLesson(parent, sent(20, 100, 95, null))
  expect(parent.coins).toBe(3)
  expect(chartOf(parent, '').slice(0, 3)).toMatchObject([{ score: 100 }, { score: 95 }, { score: null }])
  // A lesson is looked up only among its owner's, so another parent's id doesn't find it.
  expect(() => lessonResult(`${newParent('3').id}`, `${id}`)).toThrow('学习记录不存在')
})

test('a lesson brings at most five coins, and a day at most fifty', () => {
  const parent = newParent('5')
  const lesson = sent(1, ...Array<number>(7).fill(100))
  for (let count = 1; count <= 11; count++) storeLesson(parent, lesson)
  // Seven good sounds earn five coins, so ten lessons reach the daily fifty.
  expect(parent.phonetics.lessons.map(({ coins }) => coins)).toEqual([...Array<number>(10).fill(5), 0])
})

// Scores end at 100, and ids at 48.
test.each([sent(10, 101), sent(-1, 50), { ...sent(10), phoneticDetailDTOS: [{ itemId: 49, score: 1 }] }])('%j is refused', (lesson) => {
  expect(() => storeLesson(newParent('4'), lesson)).toThrow('音标成绩不正确')
})
