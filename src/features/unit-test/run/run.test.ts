/*
 * Tests the dictation and the listening test on top of the real `useWordRun`, with sounds and
 * toasts mocked and a fake clock. A scene creates the test before its words arrive, and then
 * collects what it reports: an answer for each word and `submit` at the end. The first cases hold
 * for both tests, the later ones for the rules of each.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { shallowReactive } from 'vue'
import type { UnitTestAnswer, UnitTestWord } from '@/api/unitTest'
import { toast } from '@/phone/screen'
import { onShownPage } from '@/phone/testing'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { judgeReading, withAnswer } from './answers'
import { useDictationTest } from './useDictationTest'
import { useListeningTest } from './useListeningTest'
import { useWordRun, type TestProps, type WordRun } from './useWordRun'

const play = vi.fn()
// Vitest moves this call above the declaration of `play`. That works because `play` is read only
// when a test calls `useSounds`.
vi.mock('@/shared/study/sounds', () => ({ useSounds: () => ({ play }) }))
vi.mock('@/phone/screen')

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  // The accent is shared by the whole module, and some tests set it to 2.
  pronunciationMode.value = 1
})

/**
 * Each recording is named after word and accent, such as `cat-2`, so the calls of `play` show
 * which accent was chosen. The second meaning is the right one.
 */
const word = (wordId: number, wordName: string, accents = [1, 2]) =>
  ({
    wordId,
    wordName,
    wordAudioVoList: accents.map((type) => ({ type, url: `${wordName}-${type}` })),
    paraphraseVoList: [{ flag: 0 }, { flag: 1 }],
  }) as UnitTestWord
const WORDS = [word(1, 'cat'), word(2, 'ice cream')]

/** Shows a test before its words have loaded, then adds the words. `reported` lists the events of the test. */
function scene<Test>(useTest: (run: WordRun) => Test, words = WORDS) {
  const props = shallowReactive<TestProps>({})
  const reported: (UnitTestAnswer | string)[] = []
  // An event with an answer is listed as that answer, one without, such as `submit`, by its name.
  const shown = onShownPage(() => useTest(useWordRun(props, (event: string, answer?: UnitTestAnswer) => reported.push(answer ?? event))))
  props.wordTestVOList = words
  return { ...shown, reported }
}

test('a later answer replaces the earlier one to the same word, at the same position', () => {
  const answers = [
    { wordId: 1, ...judgeReading(80) },
    { wordId: 2, ...judgeReading(80) },
    { wordId: 1, ...judgeReading(79) },
  ]
  expect(answers.reduce<UnitTestAnswer[]>(withAnswer, [])).toEqual([
    { wordId: 1, isTrue: 0, score: 79 },
    { wordId: 2, isTrue: 1, score: 80 },
  ])
})

test.each([useDictationTest, useListeningTest])(
  'without words, nothing is reported when the time runs out or a button is tapped (%#)',
  async (useTest) => {
    // 200 seconds are longer than the limit of either test.
    const { handleSubmit, wontBtn, reported } = scene<ReturnType<typeof useTest>>(useTest, [])
    await pass(200)
    handleSubmit()
    wontBtn()
    expect(reported).toEqual([])
  },
)

test.each([
  [60, useDictationTest],
  [10, useListeningTest],
])('the %i seconds for a word stop while the page is hidden, as during a phone call', async (seconds, useTest) => {
  const { page, reported } = scene<object>(useTest)
  const show = (onTop: boolean) => {
    page.onTop.value = onTop
    page.refresh()
  }
  await pass(4)
  show(false)
  await pass(600)
  show(true)
  // Only visible time counts: for dictation 4 + 55 = 59 seconds, so nothing is reported yet. The
  // next second reaches the limit.
  await pass(seconds - 5)
  expect(reported).toEqual([])
  await pass(1)
  expect(reported).toMatchObject([{ wordId: 1, isTrue: 0 }])
})

describe('dictation', () => {
  test('an empty answer is not accepted, an answer is sent as typed, and after the last one the time no longer matters', async () => {
    pronunciationMode.value = 2
    const { typed, handleSubmit, reported } = scene(useDictationTest)
    // The blank text is refused and the same word stays. ` Cat ` is right in spite of its capital
    // and outer spaces, but the double space inside `ice  cream` makes it wrong.
    for (const text of [' ', ' Cat ', 'ice  cream']) {
      await pass(1)
      typed.value = text
      handleSubmit()
    }
    await pass(200)
    expect(reported).toEqual([{ wordId: 1, isTrue: 1, userAnswer: ' Cat ' }, { wordId: 2, isTrue: 0, userAnswer: 'ice  cream' }, 'submit'])
    expect(vi.mocked(toast).mock.calls.flat()).toEqual(['请输入单词', '已完成所有单词'])
    // Dictation plays accent 1 although the setting is 2.
    expect(play.mock.calls.flat()).toEqual(['cat-1', 'ice cream-1'])
  })

  test('each word has a minute, after which the typed text is discarded', async () => {
    const { typed, seconds, reported } = scene(useDictationTest)
    typed.value = 'cat'
    // The first word is given up after 60 seconds, which leaves 59 on the clock of the second.
    await pass(119)
    expect([typed.value, seconds.value, reported]).toEqual(['', 59, [{ wordId: 1, isTrue: 0, userAnswer: '' }]])
    await pass(1)
    expect(reported.slice(1)).toEqual([{ wordId: 2, isTrue: 0, userAnswer: '' }, 'submit'])
    expect(toast).toHaveBeenCalledExactlyOnceWith('最后一个了')
  })
})

describe('listening', () => {
  test('when the time runs out, the last chosen meaning is the answer, or the word is given up', async () => {
    pronunciationMode.value = 2
    const { handleParaphraseClick, handleSubmit, reported } = scene(useListeningTest)
    handleParaphraseClick(0)
    handleParaphraseClick(1)
    // After 10 seconds meaning 1, the last one chosen, is sent. The second word has then used 9
    // seconds, and a submission without a choice neither answers it nor stops its countdown.
    await pass(19)
    handleSubmit()
    expect(reported).toEqual([{ wordId: 1, isTrue: 1 }])
    await pass(30)
    expect(reported.slice(1)).toEqual([{ wordId: 2, isTrue: 0 }, 'submit'])
    expect(vi.mocked(toast).mock.calls.flat()).toEqual(['请先选择答案', '最后一个了'])
    expect(play.mock.calls.flat()).toEqual(['cat-2', 'ice cream-2'])
  })

  test('only the first word has no countdown if it has no recording', async () => {
    // The accent is 1, so `cat` has no recording for it and `secondsLeft` stays at 10. The second
    // word has none either, but its countdown runs: 10 - 3 = 7.
    const { wontBtn, secondsLeft } = scene(useListeningTest, [word(1, 'cat', [2]), word(2, 'dog', [])])
    await pass(30)
    expect(secondsLeft.value).toBe(10)
    wontBtn()
    await pass(3)
    expect(secondsLeft.value).toBe(7)
    expect(play).not.toHaveBeenCalled()
  })
})
