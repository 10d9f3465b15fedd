import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { sendErrand } from '@/api/errand'
import { phoneticSubmit, selectPhoneticAll, type PhoneticItem } from '@/api/phonetic'
import { Page, startPages } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { store } from '@/phone/storage'
import { emptyPage, runOnPage } from '@/phone/testing'
import { addErrand, unsentProgress } from '@/shared/errands/journal'
import { useReadAloud, type ReadAloudOptions } from '@/shared/speech/useReadAloud'
import { useLesson, type Lesson } from './useLesson'
import { useSubmission } from './useSubmission'

vi.mock('@/api/errand')
vi.mock('@/api/phonetic', () => ({
  selectPhoneticAll: vi.fn(async () => []),
  phoneticSubmitStudyOut: { url: '/save' },
  phoneticSubmit: Object.assign(vi.fn(), { kind: 'work', requestOf: (data: unknown) => ({ url: '/submit', data }) }),
}))
vi.mock('@/phone/screen', () => ({ toast: vi.fn() }))
vi.mock('@/shared/speech/useReadAloud')
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ play: vi.fn(), stop: vi.fn() }) }))

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const toasts = () => vi.mocked(toast).mock.calls.map(([text]) => text)

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
})

/** A lesson of symbols with these scores, with a hand on its reading. */
function scene(...scores: (number | null)[]) {
  const items = scores.map((score, index) => ({ id: index + 1, phoneme: 2, score }) as PhoneticItem)
  const reading = reactive({ step: 'idle', isRead: false, latestRecordingPath: '' })
  vi.mocked(useReadAloud).mockReturnValue(reading as ReturnType<typeof useReadAloud>)
  const page = new Page(emptyPage('lesson'), {}, 'lesson')
  page.onTop.value = true
  const replace = vi.spyOn(page, 'replace').mockResolvedValue(undefined)
  const start = () => {
    const lesson: Lesson = useLesson(items, { pauseVideo() {}, finish: () => submitPhonetic() })
    const { submitPhonetic } = useSubmission(items, lesson)
    return lesson
  }
  const lesson = runOnPage(page, start)
  const { onScore } = vi.mocked(useReadAloud).mock.lastCall![0] as ReadAloudOptions<PhoneticItem>
  return {
    lesson,
    page,
    replace,
    record: () => Object.assign(reading, { step: 'recording', isRead: true }),
    fail: () => Object.assign(reading, { step: 'idle', isRead: false }),
    read(...results: number[]) {
      reading.latestRecordingPath = 'blob:own'
      for (const score of results) onScore(score, lesson.item!)
    },
  }
}

test.each([
  [[95, 0, null, null], 2],
  [[95, 40], 0],
])('a group scored %j opens at %i', (scores, index) => expect(scene(...scores).lesson.index).toBe(index))

/** From the reading of the first symbol: its score before, what happens, the step a second later, what the child is told. */
test.each<[string, number | null, (on: ReturnType<typeof scene>) => unknown, number, string[]]>([
  ['a good reading', null, (on) => (on.read(90), on.lesson.leaveReading()), 3, []],
  ['another app after a good reading', null, (on) => (on.read(90), on.page.events.emit('hide')), 3, []],
  ['two poor readings', null, (on) => on.read(59, 10), 2, []],
  ['three poor readings', null, (on) => on.read(59, 10, 0), 3, []],
  [
    'a look at the first step between them',
    null,
    (on) => (on.read(1, 2), on.lesson.changeStep(1), on.lesson.changeStep(2), on.read(3)),
    2,
    [],
  ],
  ['on to the next symbol at once', null, (on) => (on.read(95), on.lesson.changeStep(3), on.lesson.goToNextWord()), 1, []],
  ['a new recording at once', null, (on) => (on.read(95), on.record()), 2, []],
  [
    'onward after a good reading, and another that got no score',
    null,
    async (on) => {
      on.read(95)
      on.record()
      await pass(900)
      on.fail()
      on.lesson.leaveReading()
    },
    3,
    [],
  ],
  ['a tab while recording', 40, (on) => (on.record(), on.lesson.changeStep(3)), 2, ['正在录音中，请先完成跟读']],
  ['onward with a poor score', 40, (on) => on.lesson.leaveReading(), 3, []],
  ['onward with a score of 0', null, (on) => (on.read(0), on.lesson.leaveReading()), 2, ['请先跟读']],
  ['onward with an old good score', 95, (on) => on.lesson.leaveReading(), 2, ['请先跟读']],
  ['back from the first symbol', null, (on) => on.lesson.goToPreviousWord(), 2, ['已经是第一个单词']],
])('%s', async (_, score, road, step, told) => {
  const on = scene(score, 50)
  on.lesson.changeStep(2)
  road(on)
  await pass(1000)
  expect([on.lesson.step, toasts()]).toEqual([step, told])
})

test('a poor reading is to be tried again, but not the third: the lesson moves on by itself', () => {
  const on = scene(null)
  on.lesson.changeStep(2)
  const asked = [59, 10, 0].map((score) => (on.read(score), on.lesson.asksAgain))
  expect(asked).toEqual([true, true, false])
})

test('leaving posts what was read; a lesson without symbols posts nothing', () => {
  scene().page.end()
  const on = scene(70, null, null)
  on.read(0)
  on.page.end()
  const phoneticDetailDTOS = [{ itemId: 2, score: 0 }]
  expect(vi.mocked(sendErrand).mock.calls.map(([request]) => request)).toEqual([{ url: '/save', data: { phoneme: 2, phoneticDetailDTOS } }])
})

test('a double tap beyond the last symbol submits once, read or not', async () => {
  vi.mocked(phoneticSubmit).mockResolvedValue(7)
  const { lesson, replace } = scene(null)
  await pass(95700)
  lesson.goToNextWord()
  lesson.goToNextWord()
  await pass(0)
  expect(vi.mocked(phoneticSubmit).mock.calls.map(([work]) => work)).toEqual([
    { phoneme: 2, useTime: 95, phoneticDetailDTOS: [{ itemId: 1, score: null }] },
  ])
  expect(replace).toHaveBeenCalledExactlyOnceWith('/monophthong-learning/monophthong-complete?result=7')
})

test('scores of a finished lesson that the server has not taken in stay, also when the login expires under a second round', () => {
  store('user', { id: 1 })
  const scores = [80, 70].map((score, index) => ({ itemId: index + 1, score }))
  addErrand({
    name: '音标提交',
    request: { url: '/submit', data: { phoneme: 2, phoneticDetailDTOS: scores } },
    kind: 'work',
    resumesAt: '',
    workId: '/save 2',
  })
  const { page, read } = scene(80, 70)
  read(95)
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
  'a lesson that the phone has closed goes on after the symbols that the server knows; with the child at work (%s) at %i',
  async (touched, index) => {
    const known = [95, 40].map((score, index) => ({ id: index + 1, score }) as PhoneticItem)
    vi.mocked(selectPhoneticAll).mockResolvedValue(known)
    await startPages([emptyPage('lesson')], 'lesson')
    const { lesson, page } = scene(null, null, null)
    page.touched = touched
    await pass(0)
    expect(lesson.index).toBe(index)
  },
)
