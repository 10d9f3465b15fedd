/*
 * Runs `useLesson` and `useSubmission` together on a simulated page, while the server, the toasts,
 * the sounds and the speech recording are mocked. `openLesson` builds the page and returns
 * functions that play the part of the recorder; a test then acts as the child or emits page
 * events, and checks the step, the toasts or the requests. Time is faked, so delayed changes and
 * answers take effect only when a test calls `pass`. Login, stored errands and mock calls live
 * outside the single lesson, which is why tests prepare or reset them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { sendErrand } from '@/api/errand'
import { phoneticSubmit, selectPhoneticAll, type PhoneticItem, type PhoneticScores } from '@/api/phonetic'
import { idempotency } from '@/http/idempotency'
import { Page, startPages } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { store } from '@/phone/storage'
import { emptyPage, runOnPage } from '@/phone/testing'
import { addErrand, unsentProgress } from '@/shared/errands/journal'
import { useReadAloud, type ReadAloudOptions } from '@/shared/speech/useReadAloud'
import { useLesson, type Lesson } from './useLesson'
import { useSubmission } from './useSubmission'

vi.mock('@/api/errand')
// `phoneticSubmit` is a function that also has properties, so they are attached to the mock. The
// URL "/save" returns in the work id "/save 2" below.
vi.mock('@/api/phonetic', () => ({
  selectPhoneticAll: vi.fn(async () => []),
  phoneticSubmitStudyOut: { url: '/save' },
  phoneticSubmit: Object.assign(vi.fn(), { kind: 'work', requestOf: (data: unknown) => ({ url: '/submit', data }) }),
}))
vi.mock('@/phone/screen', () => ({ toast: vi.fn() }))
vi.mock('@/shared/speech/useReadAloud')
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ play: vi.fn(), stop: vi.fn() }) }))

/**
 * The asynchronous variant also lets promises settle, so `pass(0)` delivers pending answers
 * without moving the clock.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const toasts = () => vi.mocked(toast).mock.calls.map(([text]) => text)

// Calls recorded by an earlier test would otherwise show up in `toasts` and `savedScores`.
beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  idempotency.isSupported = true
})

/** Opens a lesson whose symbols have these scores. The returned functions simulate recordings and their scores. */
function openLesson(...scores: (number | null)[]) {
  // The ids count from 1 while the lesson's index counts from 0. All symbols are in group 2.
  const items = scores.map((score, index) => ({ id: index + 1, phoneme: 2, score }) as PhoneticItem)
  // The object is reactive, so that changes made by `record` and `fail` reach code that watches
  // it.
  const reading = reactive({ step: 'idle', isRead: false, latestRecordingPath: '' })
  vi.mocked(useReadAloud).mockReturnValue(reading as ReturnType<typeof useReadAloud>)
  const page = new Page(emptyPage('lesson'), {}, 'lesson')
  page.onTop.value = true
  const replace = vi.spyOn(page, 'replace').mockResolvedValue(undefined)
  const start = () => {
    // `finish` needs `submitPhonetic`, which in turn needs the lesson. The arrow function delays
    // the access: calling `finish` before `useLesson` has returned would throw, because the
    // constant isn't initialised yet.
    const lesson: Lesson = useLesson(items, { pauseVideo() {}, finish: () => submitPhonetic() })
    const { submitPhonetic } = useSubmission(items, lesson)
    return lesson
  }
  const lesson = runOnPage(page, start)
  // The lesson hands its callback to the mocked `useReadAloud`. Taking it from the last call picks
  // the lesson just opened, also when a test opens several.
  const { onScore } = vi.mocked(useReadAloud).mock.lastCall![0] as ReadAloudOptions<PhoneticItem>
  return {
    lesson,
    page,
    replace,
    record: () => Object.assign(reading, { step: 'recording', isRead: true }),
    // Ends a recording without a score.
    fail: () => Object.assign(reading, { step: 'idle', isRead: false }),
    read(...results: number[]) {
      reading.latestRecordingPath = 'blob:own'
      // The symbol is read again for each score, so a score goes to the one that is current at
      // that moment.
      for (const score of results) onScore(score, lesson.item!)
    },
  }
}

// The lesson opens at the first symbol without a score. A 0 is a score, so the first group opens
// at its third symbol; if all have one, it opens at the start.
test.each([
  [[95, 0, null, null], 2],
  [[95, 40], 0],
])('a group with the scores %j opens at index %i', (scores, index) => expect(openLesson(...scores).lesson.index).toBe(index))

/**
 * Each case begins in step 2 of the first symbol. Columns: the case, the earlier score of the symbol, what the child does, the step a
 * second later, the toasts.
 */
test.each<[string, number | null, (opened: ReturnType<typeof openLesson>) => unknown, number, string[]]>([
  ['a good reading', null, (opened) => (opened.read(90), opened.lesson.leaveReading()), 3, []],
  ['another app after a good reading', null, (opened) => (opened.read(90), opened.page.events.emit('hide')), 3, []],
  ['two poor readings', null, (opened) => opened.read(59, 10), 2, []],
  ['three poor readings', null, (opened) => opened.read(59, 10, 0), 3, []],
  [
    'three poor readings with a look at step 1 in between',
    null,
    (opened) => (opened.read(1, 2), opened.lesson.changeStep(1), opened.lesson.changeStep(2), opened.read(3)),
    2,
    [],
  ],
  [
    'a good reading, then the next symbol at once',
    null,
    (opened) => (opened.read(95), opened.lesson.changeStep(3), opened.lesson.goToNextWord()),
    1,
    [],
  ],
  ['a good reading, then a new recording at once', null, (opened) => (opened.read(95), opened.record()), 2, []],
  [
    '"下一步" after a good reading and another one without a score',
    null,
    async (opened) => {
      // The second recording brings no score, so the 95 still has to count when the child leaves
      // the reading.
      opened.read(95)
      opened.record()
      await pass(900)
      opened.fail()
      opened.lesson.leaveReading()
    },
    3,
    [],
  ],
  ['another tab while recording', 40, (opened) => (opened.record(), opened.lesson.changeStep(3)), 2, ['正在录音中，请先完成跟读']],
  ['"下一步" with a poor score', 40, (opened) => opened.lesson.leaveReading(), 3, []],
  ['"下一步" with a score of 0', null, (opened) => (opened.read(0), opened.lesson.leaveReading()), 2, ['请先跟读']],
  ['"下一步" with a good score from an earlier lesson', 95, (opened) => opened.lesson.leaveReading(), 2, ['请先跟读']],
  ['"上一个" at the first symbol', null, (opened) => opened.lesson.goToPreviousWord(), 2, ['已经是第一个单词']],
])('%s', async (_, score, act, step, messages) => {
  // The second symbol gives "next" somewhere to go. Its score of 50 also keeps the start at the
  // first symbol in each case: either that one has no score, or both have one.
  const opened = openLesson(score, 50)
  opened.lesson.changeStep(2)
  act(opened)
  await pass(1000)
  expect([opened.lesson.step, toasts()]).toEqual([step, messages])
})

test('"再试一次" is shown after each poor reading, also the third one', () => {
  const opened = openLesson(null)
  opened.lesson.changeStep(2)
  // The flag is read right after each score, before any time passes.
  const shown = [59, 10, 0, 90].map((score) => (opened.read(score), opened.lesson.showsTryAgain))
  expect(shown).toEqual([true, true, true, false])
})

/** Returns the scores of each request that has saved progress, by symbol id. */
const savedScores = () =>
  vi
    .mocked(sendErrand)
    .mock.calls.map(([{ data }]) => (data as PhoneticScores).phoneticDetailDTOS.map(({ itemId, score }) => [itemId, score]))

test('a closed lesson sends all scores of its group, if the child has read something', async () => {
  // The first two lessons end without a reading, so the expected list has just one request. It
  // comes from the third lesson, where the 0 counts as read and the unread symbol is left out.
  openLesson().page.end()
  openLesson(70, null).page.end()
  const opened = openLesson(70, null, null)
  opened.read(0)
  opened.page.end()
  await pass(0)
  // prettier-ignore
  expect(savedScores()).toEqual([[[1, 70], [2, 0]]])
})

test('after a break, a lesson sends the newer scores of another phone instead of its own', async () => {
  vi.mocked(sendErrand).mockResolvedValue(undefined)
  const { lesson, page, read } = openLesson(null, null, 60, 50)
  read(70)
  lesson.goToNextWord()
  read(75)
  // Hiding the page sends the first request, with the lesson's own 70 and 75.
  page.events.emit('hide')
  await pass(0)
  // The answer is late for the second symbol: it lacks the score that was just sent.
  const known = [95, null, 80, 50].map((score, index) => ({ id: index + 1, score }) as PhoneticItem)
  vi.mocked(selectPhoneticAll).mockResolvedValue(known)
  page.events.emit('show')
  await pass(0)
  // The new scores don't move the child to another symbol.
  expect(lesson.index).toBe(1)
  // In the second request, the server's 95 and 80 have replaced 70 and 60. Its null for the second
  // symbol has not erased anything, and the new 100 is sent there.
  read(100)
  page.events.emit('hide')
  // prettier-ignore
  expect(savedScores()).toEqual([[[1, 70], [2, 75], [3, 60], [4, 50]], [[1, 95], [2, 100], [3, 80], [4, 50]]])
})

test('a double tap on "下一个" at the last symbol hands in the lesson once, even if nothing was read', async () => {
  vi.mocked(phoneticSubmit).mockResolvedValue(7)
  const { lesson, replace } = openLesson(null)
  // 95.7 seconds are handed in as 95.
  await pass(95700)
  // Both taps come before the answer can arrive, so the second one meets a submission that is
  // still running.
  lesson.goToNextWord()
  lesson.goToNextWord()
  await pass(0)
  expect(vi.mocked(phoneticSubmit).mock.calls.map(([work]) => work)).toEqual([
    { phoneme: 2, useTime: 95, phoneticDetailDTOS: [{ itemId: 1, score: null }] },
  ])
  // The 7 is the answer of `phoneticSubmit`.
  expect(replace).toHaveBeenCalledExactlyOnceWith('/monophthong-learning/monophthong-complete?result=7')
})

test('unsent scores of a finished lesson are kept during a second round, even if the login expires', () => {
  store('user', { id: 1 })
  const scores = [80, 70].map((score, index) => ({ itemId: index + 1, score }))
  // These are the scores of the first round, still waiting to be sent. The work id joins the save
  // URL and the group, and must equal the one looked up at the end.
  addErrand({
    name: '音标提交',
    request: { url: '/submit', data: { phoneme: 2, phoneticDetailDTOS: scores } },
    kind: 'work',
    resumesAt: '',
    workId: '/save 2',
  })
  const { page, read } = openLesson(80, 70)
  read(95)
  // The login is gone before the page hides. The progress must therefore stay stored for user 1,
  // with the new 95 and the 70 from the first round.
  store('user', undefined)
  page.events.emit('hide')
  expect(unsentProgress('/save 2', 1)).toEqual({
    phoneme: 2,
    phoneticDetailDTOS: [
      { itemId: 1, score: 95 },
      { itemId: 2, score: 70 },
    ],
  })
})

test.each([
  [false, 2],
  [true, 0],
])(
  'a restarted lesson goes on after the symbols with a score on the server, unless the child has touched it (%s): index %i',
  async (touched, index) => {
    // The lesson itself starts without scores, so it opens at index 0. Only this answer can move
    // it to index 2, the first symbol that the server has no score for.
    const known = [95, 40].map((score, index) => ({ id: index + 1, score }) as PhoneticItem)
    vi.mocked(selectPhoneticAll).mockResolvedValue(known)
    await startPages([emptyPage('lesson')], 'lesson')
    const { lesson, page } = openLesson(null, null, null)
    // Must be set before `pass(0)`, which delivers the answer.
    page.touched = touched
    await pass(0)
    expect(lesson.index).toBe(index)
  },
)
