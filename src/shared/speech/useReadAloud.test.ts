import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { markRaw, shallowRef } from 'vue'
import { getVerificationJson } from '@/api/sig'
import { Page } from '@/phone/pages'
import { record, type RecordedFile } from '@/phone/recorder'
import type { Route } from '@/phone/routes'
import { toast } from '@/phone/screen'
import { connectSocket } from '@/phone/socket'
import { runOnPage } from '@/phone/testing'
import { useUserStore } from '@/store/user'
import { hasMicrophonePermission, requestMicrophonePermission } from './permission'
import { useReadAloud, type ReadAloudOptions } from './useReadAloud'

vi.mock('@/api/sig', () => ({ getVerificationJson: vi.fn() }))
vi.mock('@/phone/recorder', () => ({ record: vi.fn() }))
vi.mock('@/phone/socket', () => ({ connectSocket: vi.fn(), socketsSupported: () => true }))
vi.mock('@/phone/files', () => ({ readFile: async () => new Blob(['mp3']) }))
vi.mock('@/phone/screen', async (original) => ({ ...(await original<object>()), toast: vi.fn() }))
vi.mock('./permission', () => ({ hasMicrophonePermission: vi.fn(), requestMicrophonePermission: vi.fn() }))

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  setActivePinia(createPinia())
  useUserStore().userInfo.id = 7
  vi.mocked(requestMicrophonePermission).mockResolvedValue(true)
  vi.mocked(getVerificationJson).mockResolvedValue({ sig: 's', timestamp: '1' })
})

/** A page on which "apple" can be read aloud, with a hand on the recorder and on the service. */
async function scene(options: Partial<ReadAloudOptions<string>> = {}, { opens = true } = {}) {
  const item = shallowRef<string | undefined>('apple')
  const sent: string[] = []
  const scores: [score: number, word: string][] = []
  let broken = false
  let deaf = false
  let on!: Required<Parameters<typeof connectSocket>[2]>
  vi.mocked(connectSocket).mockImplementation((_url, _protocols, handlers) => {
    on = handlers as typeof on
    if (opens) setTimeout(on.open, 10)
    return {
      async send(data) {
        if (broken) throw new Error('broken')
        sent.push(typeof data !== 'string' ? `${data.byteLength} bytes` : data.includes('"app"') ? 'app' : JSON.parse(data).request.refText)
      },
      close: () => {},
    }
  })

  let finish!: (file: RecordedFile) => void
  let breakDown!: (error: Error) => void
  const discard = vi.fn()
  vi.mocked(record).mockImplementation(() => ({
    started: deaf ? new Promise<void>(() => {}) : Promise.resolve(),
    file: new Promise((resolve, reject) => ([finish, breakDown] = [resolve, reject])),
    stop: () => finish({ path: 'blob:own', size: 3, duration: 1000 }),
    discard,
  }))

  const page = new Page({ path: 'p', title: '' } as Route, markRaw({}), 'p')
  page.onTop.value = true
  const reading = runOnPage(page, () =>
    useReadAloud<string>({
      item: () => item.value,
      text: (word) => word,
      onScore: (score, word) => scores.push([score, word]),
      asksForMicrophone: true,
      waitsForService: true,
      ...options,
    }),
  )
  page.becomeReady(null, null)
  await pass(20)

  return {
    reading,
    item,
    sent,
    scores,
    page,
    discard,
    toasts: () => vi.mocked(toast).mock.calls.map(([text]) => text),
    async tap() {
      void reading.changeReadStatus()
      await pass(100)
    },
    /** Reads for a second and waits until the recording has been sent. */
    async read() {
      await this.tap()
      await pass(1000)
      reading.stopRecording()
      await pass(300)
    },
    answer: (overall: number | string, refText?: string) => on.message(JSON.stringify({ refText, result: { overall } })),
    socketFails: () => on.error({ errMsg: 'lost' }),
    drop: () => on.close({ code: 1006, reason: '' }),
    recorderFails: (name = 'NotFoundError') => breakDown(Object.assign(new Error('no microphone'), { name })),
    breakSocket: () => void (broken = true),
    coverMicrophone: () => void (deaf = true),
    hide() {
      page.onTop.value = false
      page.refresh()
    },
  }
}

type Scene = Awaited<ReturnType<typeof scene>>

test('a reading tells who and what, sends the recording and its end, and gets its lifted score', async () => {
  const on = await scene()
  await on.tap()
  expect(on.reading).toMatchObject({ step: 'recording', isRead: true, recordingCountdown: 10 })
  await pass(3000)
  expect(on.reading.recordingCountdown).toBe(7)
  on.reading.stopRecording()
  await pass(300)
  expect(on.reading).toMatchObject({ step: 'waiting', latestRecordingPath: 'blob:own' })
  expect(on.sent).toEqual(['app', 'apple', '3 bytes', '0 bytes'])
  on.answer(75)
  expect(on.reading).toMatchObject({ step: 'idle', currentWordScore: 100 })
  await pass(20000)
  expect(on.scores).toEqual([[100, 'apple']])
  expect(on.toasts()).toEqual([])
})

const strict = { fallback: false, score: (overall: number) => overall }

/** What happens, what it ends in: the scores and what the child is told. 'made up' stands for 60 to 80. */
test.each<[string, Partial<ReadAloudOptions<string>>, (on: Scene) => unknown, (number | string)[], string[]]>([
  ['a double tap starts one attempt', {}, async (on) => (void on.tap(), await on.read(), on.answer(95)), [95], []],
  ['the time runs out', {}, async (on) => (await on.tap(), await pass(10300), on.answer(95)), [95], []],
  [
    'a tap while the score is awaited',
    {},
    async (on) => (await on.read(), await on.tap(), on.answer(95)),
    [95],
    ['正在评测中，请稍后再试'],
  ],
  ['no answer for 5 s', {}, async (on) => (await on.read(), await pass(5000)), ['made up'], []],
  ['the answer comes after that', {}, async (on) => (await on.read(), await pass(6000), on.answer(95)), ['made up', 95], []],
  [
    'the answer comes while the word is read again',
    {},
    async (on) => (await on.read(), await pass(5000), await on.tap(), on.answer(95), on.reading.stopRecording(), await pass(5000)),
    ['made up', 95, 'made up'],
    [],
  ],
  ['the answer comes for a word that is gone', {}, async (on) => (await on.read(), (on.item.value = 'pear'), on.answer(95)), [], []],
  [
    'the word was left and has come back',
    {},
    async (on) => (await on.read(), (on.item.value = 'pear'), (on.item.value = 'apple'), on.answer(95, 'apple')),
    [],
    [],
  ],
  ['the score comes as a text', strict, async (on) => (await on.read(), on.answer('95')), [95], []],
  ['the score is no number', strict, async (on) => (await on.read(), on.answer('n/a')), [0], []],
  [
    'a late answer names the word before',
    {},
    async (on) => (await on.read(), (on.item.value = 'pear'), await on.read(), on.answer(95, 'apple'), on.answer(50, 'pear')),
    [50],
    [],
  ],
  [
    'the recording is lost',
    {},
    async (on) => (await on.tap(), on.breakSocket(), on.reading.stopRecording(), await pass(6000)),
    ['made up'],
    ['发送录音失败'],
  ],
  [
    'nobody answers whether the microphone may hear',
    {},
    async (on) => (on.coverMicrophone(), await on.tap(), await pass(15000)),
    [],
    ['录音失败，请重试'],
  ],
  ['the recorder fails', {}, async (on) => (await on.tap(), on.recorderFails(), await pass(5000)), ['made up'], []],
  ['something else is done while recording', {}, async (on) => (await on.tap(), on.reading.cancelRecording(), await pass(20000)), [], []],
  ['something else is done meanwhile', {}, async (on) => (await on.read(), on.reading.cancelRecording(), on.answer(95)), [95], []],
  ['the page is hidden while recording', {}, async (on) => (await on.tap(), on.hide(), await pass(20000)), [], ['发送录音失败']],
  ['the socket fails', {}, async (on) => (await on.read(), on.socketFails(), await pass(20000)), [], ['语音服务连接失败，请重试']],
  ['no made-up score: nothing for 15 s', strict, async (on) => (await on.read(), await pass(15000)), [], ['没有收到评分，请再读一次']],
  [
    'no made-up score: late all the same',
    strict,
    async (on) => (await on.read(), await pass(16000), on.answer(75)),
    [75],
    ['没有收到评分，请再读一次'],
  ],
  [
    'no made-up score: the recording is lost',
    strict,
    async (on) => (await on.tap(), on.breakSocket(), on.reading.stopRecording(), await pass(300)),
    [],
    ['发送录音失败'],
  ],
  [
    'no made-up score: the recorder fails',
    strict,
    async (on) => (await on.tap(), on.recorderFails(), await pass(0)),
    [],
    ['录音失败，请重试'],
  ],
  [
    'the microphone does not open',
    {},
    async (on) => (on.coverMicrophone(), await on.tap(), on.recorderFails(), await pass(5000)),
    [],
    ['录音失败，请重试'],
  ],
  [
    'the system refuses the microphone',
    {},
    async (on) => (on.coverMicrophone(), await on.tap(), on.recorderFails('NotAllowedError'), await pass(5000)),
    [],
    ['请先打开APP的麦克风权限'],
  ],
  ['no made-up score: the connection drops', strict, async (on) => (await on.read(), on.drop()), [], ['语音服务连接失败，请重试']],
  ['no made-up score: the page is hidden', strict, async (on) => (await on.read(), on.hide(), on.answer(95)), [], []],
])('%s', async (_, options, road, scores, toasts) => {
  const on = await scene(options)
  await road(on)
  await pass(0)
  expect(on.scores.map(([score]) => (scores.includes(score) ? score : score >= 60 && score <= 80 ? 'made up' : score))).toEqual(scores)
  expect(on.toasts()).toEqual(toasts)
  expect(on.reading.step).toBe('idle')
})

test.each<[string, boolean, () => unknown, string[]]>([
  ['the microphone is refused', true, () => vi.mocked(requestMicrophonePermission).mockResolvedValue(false), []],
  ['the microphone is refused', false, () => vi.mocked(requestMicrophonePermission).mockResolvedValue(false), ['请先打开APP的麦克风权限']],
  ['the signature is missing', true, () => vi.mocked(getVerificationJson).mockRejectedValue(new Error()), ['签名信息未加载']],
])('%s: nothing is recorded (asks for it: %s)', async (_, asksForMicrophone, prepare, toasts) => {
  prepare()
  const on = await scene({ asksForMicrophone })
  await on.tap()
  expect(on.toasts()).toEqual(toasts)
  expect(record).not.toHaveBeenCalled()
  expect(on.reading.step).toBe('idle')
})

test.each([
  [true, 5000, '语音服务连接失败，请重试'],
  [false, 0, '语音服务连接中，请稍后重试'],
])('a socket that does not open (waits for it: %s)', async (waitsForService, wait, told) => {
  const on = await scene({ waitsForService }, { opens: false })
  await on.tap()
  await pass(wait)
  expect(on.toasts()).toEqual([told])
  expect(on.reading.step).toBe('idle')
})

test('a microphone that was refused may be allowed in the settings meanwhile', async () => {
  vi.mocked(requestMicrophonePermission).mockResolvedValue(false)
  const on = await scene({ asksForMicrophone: false })
  vi.mocked(hasMicrophonePermission).mockReturnValue(true)
  await on.read()
  on.answer(95)
  expect([on.scores, on.toasts()]).toEqual([[[95, 'apple']], []])
})

test('a tap connects a lost socket at once', async () => {
  const on = await scene({ waitsForService: false }, { opens: false })
  on.socketFails()
  await on.tap()
  expect(connectSocket).toHaveBeenCalledTimes(2)
})

test('a page that disconnects when it is hidden says again who is reading when it shows', async () => {
  const on = await scene(strict)
  await on.tap()
  on.hide()
  on.page.onTop.value = true
  on.page.refresh()
  await pass(20)
  expect(on.sent).toEqual(['app', 'apple', 'app'])
  await on.read()
  on.answer(95)
  expect(on.scores).toEqual([[95, 'apple']])
})

test('a page that goes takes its recording along', async () => {
  const on = await scene()
  await on.tap()
  on.page.end()
  expect(on.discard).toHaveBeenCalled()
  await pass(20000)
  expect(on.scores).toEqual([])
})
