/*
 * Runs the vocabulary test against a mocked server and fake timers. The tests open it on a shown
 * page, move the time forward by exact amounts and look at the reactive `test` object and the
 * requests sent. They cover the clock, repeated taps, leaving the page and sending again after
 * failures.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { VocabTestTurn } from '@/api/vocabTest'
import { modal } from '@/phone/screen'
import { onShownPage } from '@/phone/testing'
import { useVocabularyTest } from './useVocabularyTest'

/**
 * `vi.mock` is moved above the imports, so the functions that its factories use must be created
 * there too, by `vi.hoisted`.
 */
const { vocabTeststart, vocabTestsubmit, play } = vi.hoisted(() => ({ vocabTeststart: vi.fn(), vocabTestsubmit: vi.fn(), play: vi.fn() }))
vi.mock('@/api/vocabTest', () => ({ vocabTeststart, vocabTestsubmit }))
vi.mock('@/phone/screen')
vi.mock('@/shared/study/sounds', () => ({ useSounds: () => ({ play, stop: vi.fn() }) }))

const turn = (id: number): VocabTestTurn => ({
  sessionId: 's',
  id,
  correctCount: 0,
  errorCount: 0,
  finished: false,
  currentWord: {
    name: `word ${id}`,
    wordAudioVo: { url: `${id}.mp3` },
    paraphraseVOS: [
      { paraphrase: '对', flag: 1 },
      { paraphrase: '错', flag: 0 },
    ],
  },
})
/**
 * Resolves with `value` only when a test moves the fake time forward by `ms`.
 */
const after = <T>(ms: number, value: T) => new Promise<T>((resolve) => setTimeout(resolve, ms, value))

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
})

const open = () => onShownPage(useVocabularyTest)

/** Opens the test and waits `ms` for its first word. Each later reply takes half a second. */
async function openWithWord(ms = 0) {
  vocabTeststart.mockImplementation(() => after(ms, turn(1)))
  vocabTestsubmit.mockImplementation(({ wordId }: { wordId: number }) => after(500, turn(wordId + 1)))
  const opened = open()
  await vi.advanceTimersByTimeAsync(ms)
  return opened
}

// The clock starts with the request: after 4 seconds, 10 − 4 = 6 are left. With 12 seconds, it
// runs out while the step is still 'waiting', so no answer is sent, and the word starts a new
// clock.
test.each([
  ['the rest of the 10 seconds', 4000, 6],
  ['a new time if these are over', 12000, 10],
])('a first word that arrives late has %s', async (_, ms, seconds) => {
  const { test } = await openWithWord(ms)
  expect(test).toMatchObject({ step: 'asking', seconds })
  expect(vocabTestsubmit).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(seconds * 1000)
  expect(vocabTestsubmit).toHaveBeenCalledExactlyOnceWith({ sessionId: 's', wordId: 1, isCorrect: 0, userAnswer: '' }, expect.any(String))
})

test('each word is answered only once, however often and late the child taps', async () => {
  const { test, choose } = await openWithWord()
  // At 9.8 seconds, one tick is left before the time is over.
  await vi.advanceTimersByTimeAsync(9800)
  const [right, wrong, unknown] = test.choices
  choose(unknown!)
  choose(right!)
  // The time runs out while the answer is being sent. Then the right answer is shown for a second.
  await vi.advanceTimersByTimeAsync(300)
  // The tick at 10 seconds has set the clock to 0, but the step is no longer 'asking', so
  // `UNANSWERED` does not replace the child's answer.
  expect(test).toMatchObject({ step: 'revealing', seconds: 0, answer: unknown })
  await vi.advanceTimersByTimeAsync(300)
  choose(wrong!)
  // The reply came at 10.3 seconds and reset the clock. The third tap had no effect.
  expect(test).toMatchObject({ step: 'revealing', seconds: 10, question: { id: 1 } })
  // Leads to 11.3 seconds, exactly one second after the reply.
  await vi.advanceTimersByTimeAsync(900)
  expect(test).toMatchObject({ step: 'asking', seconds: 10, question: { id: 2 }, answer: undefined })
  expect(vocabTestsubmit).toHaveBeenCalledExactlyOnceWith(
    { sessionId: 's', wordId: 1, isCorrect: 0, userAnswer: '不认识' },
    expect.any(String),
  )
})

// The reply takes 500 ms: after 200 ms it is still on its way, after 900 ms the pause before the
// next word is running.
test.each([
  ['while an answer is being sent', 200],
  ['while the right answer is shown', 900],
])('a test that is left %s plays and sends nothing more', async (_, ms) => {
  const { page, test, choose } = await openWithWord()
  choose(test.choices[0]!)
  await vi.advanceTimersByTimeAsync(ms)
  page.end()
  await vi.advanceTimersByTimeAsync(60_000)
  // The one sound is that of the first word.
  expect(play).toHaveBeenCalledTimes(1)
  expect(vocabTestsubmit).toHaveBeenCalledTimes(1)
})

test('a failed start can be tried again', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vocabTeststart.mockRejectedValueOnce(new Error('offline'))
  const { test, sendAgain } = open()
  await vi.advanceTimersByTimeAsync(20_000)
  // The failure stopped the clock at once, so 20 seconds later it still shows 10.
  expect(test).toMatchObject({ step: 'failed', seconds: 10 })
  vocabTeststart.mockResolvedValue(turn(1))
  void sendAgain()
  await vi.advanceTimersByTimeAsync(0)
  expect(test).toMatchObject({ step: 'asking', question: { id: 1 } })
  expect(vocabTestsubmit).not.toHaveBeenCalled()
})

test.each([
  ['refuses', { code: 500, msg: '该题已作答', isRefusal: true }],
  ['fails at', { statusCode: 500, data: {} }],
])('a new test is offered if the server %s an answer again whose reply was lost', async (_, failure) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const { test, choose, sendAgain } = await openWithWord()
  // These two failures do not count as rejections. Otherwise the first `failure` below would
  // already bring up the dialog.
  vocabTestsubmit.mockRejectedValueOnce({ errMsg: 'request:fail' }).mockRejectedValueOnce({ statusCode: 503 })
  choose(test.choices[0]!)
  await vi.advanceTimersByTimeAsync(0)
  void sendAgain()
  await vi.advanceTimersByTimeAsync(0)
  expect(test).toMatchObject({ step: 'failed', question: { id: 1 } })
  // Sending again repeats the answer and does not restart the test.
  expect(vocabTeststart).toHaveBeenCalledTimes(1)

  vocabTestsubmit.mockRejectedValueOnce(failure).mockRejectedValueOnce(failure)
  vi.mocked(modal).mockResolvedValue('confirm')
  vocabTeststart.mockResolvedValue(turn(7))
  void sendAgain()
  await vi.advanceTimersByTimeAsync(0)
  // One rejection is below `MAX_REJECTIONS`; the second one makes the app ask, and the confirmed
  // dialog starts a new test.
  expect(modal).not.toHaveBeenCalled()
  void sendAgain()
  await vi.advanceTimersByTimeAsync(0)
  expect(test).toMatchObject({ step: 'asking', question: { id: 7 }, answer: undefined, seconds: 10 })
})
