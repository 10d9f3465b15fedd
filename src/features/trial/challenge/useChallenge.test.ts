/*
 * Drives the challenge composable on a test page with fake timers and a mocked API. `scene` loads
 * a paper of three questions; the tests then answer, let time pass and hand in, and look at the
 * request sent and the page opened. They cover the time limit per question, sending again after a
 * failure, refusals by the server, and a paper that does not load.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { markRaw } from 'vue'
import { report, submit, wordTestPaper, type TrialTestReport } from '@/api/experience'
import { refusalOf } from '@/http/messages'
import { Page } from '@/phone/pages'
import { screen } from '@/phone/screen'
import { emptyPage, runOnPage } from '@/phone/testing'
import { useChallenge } from './useChallenge'

// `submit` is a function that also carries `kind` and `requestOf`, so its mock needs these
// properties besides being callable.
vi.mock('@/api/experience', () => ({
  report: vi.fn(),
  wordTestPaper: vi.fn(),
  submit: Object.assign(vi.fn(), { kind: 'work', requestOf: (data: unknown) => ({ url: '/submit', data }) }),
}))

const RIGHT = { optionKey: 'A', optionContent: '', isCorrect: 1 }
const WRONG = { optionKey: 'B', optionContent: '', isCorrect: 0 }
/**
 * The async variant also lets promises settle, so `wait(0)` is enough to deliver a mocked answer
 * without moving the clock.
 */
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

beforeEach(() => {
  vi.useFakeTimers()
  // Must come before the paper is mocked below, as it would remove that answer again.
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  const questions = [1, 2, 3].map((questionId) => ({ questionId, wordName: '', options: [RIGHT, WRONG] }))
  vi.mocked(wordTestPaper).mockResolvedValue({ paperId: 9, questions })
})
afterEach(() => void vi.useRealTimers())

/** The report of a test whose first question has this answer. The server may return one without answers before the test is handed in. */
const reportWith = (userAnswer: string) => ({ score: 0, questions: [{ userAnswer }] }) as TrialTestReport

async function scene() {
  // Navigation is replaced by mocks, so the tests can count the calls while the page stays.
  const page = Object.assign(new Page(emptyPage('p'), markRaw({}), 'p'), { replace: vi.fn(), back: vi.fn(async () => true) })
  page.onTop.value = true
  const challenge = runOnPage(page, () => useChallenge('5'))
  // Lets the paper arrive, so the first question is shown and its timer runs when the scene is
  // returned.
  await wait(0)
  return { page, challenge }
}

test('after 60 s, the next question follows; the last one stops at 61 s; unanswered questions are handed in, too', async () => {
  const { challenge } = await scene()
  challenge.handleSelectOption(RIGHT)
  await wait(4)
  // The second choice replaces the first together with its time: the counter starts at 1 and
  // stands at 5 after four seconds.
  challenge.handleSelectOption(WRONG)
  await wait(55)
  expect([challenge.currentIndex, challenge.timeUsed]).toEqual([0, 60])
  // Question 2 follows after one more second, question 3 at 120 s, and at 180 s the counter stops
  // at 61. The remaining 9 s count only towards the total of 4 + 55 + 130 = 189 s.
  await wait(130)
  expect([challenge.currentIndex, challenge.timeUsed, challenge.showAnswerSheet]).toEqual([2, 61, true])
  challenge.handleSelectOption(RIGHT)
  challenge.handleConfirmSubmit()
  await wait(0)
  // Question 2 was never answered, yet it has an entry with an empty answer and no time.
  expect(vi.mocked(submit).mock.lastCall![0]).toEqual({
    paperId: 9,
    useTime: 189,
    answers: [
      { questionId: 1, userAnswer: 'B', isCorrect: 0, timeUsed: 5 },
      { questionId: 2, userAnswer: '', isCorrect: 0, timeUsed: 0 },
      { questionId: 3, userAnswer: 'A', isCorrect: 1, timeUsed: 61 },
    ],
  })
})

test('a test needs at least one answer, is sent again after a failure, but not after a success', async () => {
  const { page, challenge } = await scene()
  challenge.handleSubmitClick()
  expect([screen.toast?.text, challenge.showSubmitConfirm]).toEqual(['请先答一题~', false])
  challenge.handleSelectOption(RIGHT)
  vi.mocked(submit).mockRejectedValueOnce(new Error('offline'))
  challenge.handleConfirmSubmit()
  await wait(0)
  expect(challenge.submission.note).toBe('unsent')
  await wait(60)
  expect(challenge.showAnswerSheet).toBe(false)
  void challenge.submission.again()
  // Confirming while the repeated request is under way must not send a third one.
  challenge.handleConfirmSubmit()
  // One second is longer than the pause of 800 ms between the success message and the result page.
  await wait(1)
  expect(submit).toHaveBeenCalledTimes(2)
  expect(page.replace).toHaveBeenCalledExactlyOnceWith('/trial-class/result?paperId=9')
})

test('a refused test opens its result if the server has marked it at the first try', async () => {
  const { page, challenge } = await scene()
  // The first failure leaves open whether the server has received the test. The refusal of the
  // second try is then checked against the report.
  vi.mocked(submit).mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(refusalOf({}))
  vi.mocked(report).mockResolvedValue(reportWith('A'))
  challenge.handleConfirmSubmit()
  await wait(0)
  void challenge.submission.again()
  await wait(1)
  expect(page.replace).toHaveBeenCalledExactlyOnceWith('/trial-class/result?paperId=9')
})

test('after a refusal, the child can change the answers and hand them in again', async () => {
  const { challenge } = await scene()
  challenge.handleSelectOption(WRONG)
  vi.mocked(submit).mockRejectedValueOnce(refusalOf({ msg: '请先登记' }))
  // A report without answers means that the server has not counted the test, so the refusal stands
  // and the child stays on the page.
  vi.mocked(report).mockResolvedValue(reportWith(''))
  challenge.handleConfirmSubmit()
  await wait(0)
  // The chosen option survives the refusal, and the note is gone, so the test can be handed in
  // afresh.
  expect([challenge.submission.note, challenge.selectedOptionKey, screen.toast?.text]).toEqual([undefined, 'B', '请先登记'])
  challenge.handleSelectOption(RIGHT)
  challenge.handleConfirmSubmit()
  await wait(0)
  expect(vi.mocked(submit).mock.lastCall![0]).toMatchObject({ answers: [{ userAnswer: 'A' }, {}, {}] })
})

test('if the test does not load, the page goes back, unless the child has already left it', async () => {
  vi.mocked(wordTestPaper).mockRejectedValue(new Error('offline'))
  // Both papers have failed by now, and both pages have a timer of one second for going back.
  const [stayed, left] = [await scene(), await scene()]
  // Ending the page before that second is over must cancel its timer.
  left.page.end()
  await wait(1)
  expect([stayed, left].map(({ page }) => page.back.mock.calls.length)).toEqual([1, 0])
})
