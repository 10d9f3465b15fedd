/*
 * Runs `useReadAloud` on a simulated page with fake timers. The recorder, socket, files, toasts,
 * permission and signature request are mocked, while the connection, scoring and sending code runs
 * for real. `openReadAloudPage` captures the socket's handlers and the recorder's promises, so
 * that a case decides when either one answers or fails. The cases tap or read, move the clock with
 * `pass`, and compare the scores, toasts, sent frames or final step. Their waiting times are tied
 * to the delays and timeouts in `useReadAloud` and the sending code, so a change there needs a
 * change here.
 */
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
// The three characters make a recording of 3 bytes, which `sent` later shows as '3 bytes'. An
// empty blob would be rejected before sending.
vi.mock('@/phone/files', () => ({ readFile: async () => new Blob(['mp3']) }))
vi.mock('@/phone/screen', async (original) => ({ ...(await original<object>()), toast: vi.fn() }))
vi.mock('./permission', () => ({ hasMicrophonePermission: vi.fn(), requestMicrophonePermission: vi.fn() }))

/**
 * The async variant also lets promises settle between timers. The code alternates between awaits
 * and timers, so a synchronous advance would stop at the first await.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  // This also removes the implementations, so the defaults are set again below, and those of the
  // socket and recorder in `openReadAloudPage`.
  vi.resetAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  setActivePinia(createPinia())
  useUserStore().userInfo.id = 7
  vi.mocked(requestMicrophonePermission).mockResolvedValue(true)
  // Only the part that comes from the back-end is given; `completeSignature` adds the application,
  // the algorithm and the user id set above.
  vi.mocked(getVerificationJson).mockResolvedValue({ sig: 's', timestamp: '1' })
})

/** Opens a page on which the child can read "apple" aloud, with a simulated recorder and speech service. */
async function openReadAloudPage(options: Partial<ReadAloudOptions<string>> = {}, { opens = true } = {}) {
  const item = shallowRef<string | undefined>('apple')
  const sent: string[] = []
  const scores: [score: number, word: string][] = []
  // Both flags are read late: this one at each send, the next one when `record` is called. A case
  // can therefore break the socket in the middle of a recording, but must block the recorder
  // before the tap.
  let isSocketBroken = false
  let isRecorderBlocked = false
  let handlers!: Required<Parameters<typeof connectSocket>[2]>
  vi.mocked(connectSocket).mockImplementation((_url, _protocols, socketHandlers) => {
    // A reconnection replaces the handlers, so `answer`, `socketFails` and `disconnect` act on the
    // newest socket.
    handlers = socketHandlers as typeof handlers
    if (opens) setTimeout(handlers.open, 10)
    return {
      async send(data) {
        if (isSocketBroken) throw new Error('broken')
        // Logs each frame in a short form: binary data by its size, the authentication as 'app',
        // and a start message by the text to read. The order of the frames can then be compared as
        // a plain list.
        sent.push(typeof data !== 'string' ? `${data.byteLength} bytes` : data.includes('"app"') ? 'app' : JSON.parse(data).request.refText)
      },
      close: () => {},
    }
  })

  let finish!: (file: RecordedFile) => void
  let failRecording!: (error: Error) => void
  const discard = vi.fn()
  // Each call makes a new pair of promises, and `finish` and `failRecording` belong to the latest
  // recording. A blocked recorder leaves `started` pending for good, like a phone that is showing
  // its own permission dialog.
  vi.mocked(record).mockImplementation(() => ({
    started: isRecorderBlocked ? new Promise<void>(() => {}) : Promise.resolve(),
    file: new Promise((resolve, reject) => ([finish, failRecording] = [resolve, reject])),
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
  // The socket opens after 10 ms, so by now the signature is loaded and has been sent, unless the
  // case prevents it.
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
      // Covers the 100 ms pause before the recorder starts, so the step is normally `recording`
      // afterwards.
      await pass(100)
    },
    /** Reads for a second and waits until the recording has been sent. */
    async read() {
      await this.tap()
      await pass(1000)
      reading.stopRecording()
      // Sending takes 200 ms before the recording and 100 ms before the empty end frame.
      await pass(300)
    },
    answer: (overall: number | string, refText?: string) => handlers.message(JSON.stringify({ refText, result: { overall } })),
    socketFails: () => handlers.error({ errMsg: 'lost' }),
    disconnect: () => handlers.close({ code: 1006, reason: '' }),
    recorderFails: (name = 'NotFoundError') => failRecording(Object.assign(new Error('no microphone'), { name })),
    breakSocket: () => void (isSocketBroken = true),
    blockRecorder: () => void (isRecorderBlocked = true),
    hide() {
      page.onTop.value = false
      page.refresh()
    },
  }
}

type ReadAloudPage = Awaited<ReturnType<typeof openReadAloudPage>>

test('sends the signature, the text, the recording and its end, and shows the raised score', async () => {
  const app = await openReadAloudPage()
  await app.tap()
  expect(app.reading).toMatchObject({ step: 'recording', isRead: true, recordingCountdown: 10 })
  await pass(3000)
  // Three ticks of one second have lowered the countdown from 10 to 7.
  expect(app.reading.recordingCountdown).toBe(7)
  app.reading.stopRecording()
  await pass(300)
  expect(app.reading).toMatchObject({ step: 'waiting', latestRecordingPath: 'blob:own' })
  expect(app.sent).toEqual(['app', 'apple', '3 bytes', '0 bytes'])
  app.answer(75)
  // 75 is raised by 30 to 105, which is capped at 100.
  expect(app.reading).toMatchObject({ step: 'idle', currentWordScore: 100 })
  // Far longer than the 5 s after which a score is made up: the answer must have stopped that
  // timer, or a second score would appear.
  await pass(20000)
  expect(app.scores).toEqual([[100, 'apple']])
  expect(app.toasts()).toEqual([])
})

/**
 * Passes the service's number through unchanged, so that rows can expect exact scores, and turns
 * made-up scores off, which lengthens the wait from 5 s to 15 s.
 */
const strict = { fallback: false, score: (overall: number) => overall }

/** Columns: the case, the options, the actions, the scores that the page gets, the toasts. 'made up' is a score from 60 to 80. */
test.each<[string, Partial<ReadAloudOptions<string>>, (app: ReadAloudPage) => unknown, (number | string)[], string[]]>([
  ['a double tap starts one attempt', {}, async (app) => (void app.tap(), await app.read(), app.answer(95)), [95], []],
  ['the recording reaches its time limit', {}, async (app) => (await app.tap(), await pass(10300), app.answer(95)), [95], []],
  [
    'the child taps while the score is awaited',
    {},
    async (app) => (await app.read(), await app.tap(), app.answer(95)),
    [95],
    ['正在评测中，请稍后再试'],
  ],
  ['the service does not answer for 5 s', {}, async (app) => (await app.read(), await pass(5000)), ['made up'], []],
  [
    'the service answers after the made-up score',
    {},
    async (app) => (await app.read(), await pass(6000), app.answer(95)),
    ['made up', 95],
    [],
  ],
  [
    'the service answers while the child reads the word again',
    {},
    async (app) => (await app.read(), await pass(5000), await app.tap(), app.answer(95), app.reading.stopRecording(), await pass(5000)),
    ['made up', 95, 'made up'],
    [],
  ],
  [
    'the service answers when the next word is shown',
    {},
    async (app) => (await app.read(), (app.item.value = 'pear'), app.answer(95)),
    [],
    [],
  ],
  [
    'the service answers when the word is shown for the second time',
    {},
    async (app) => (await app.read(), (app.item.value = 'pear'), (app.item.value = 'apple'), app.answer(95, 'apple')),
    [],
    [],
  ],
  ['the score is a string', strict, async (app) => (await app.read(), app.answer('95')), [95], []],
  ['the score is not a number', strict, async (app) => (await app.read(), app.answer('n/a')), [0], []],
  [
    'a late answer contains the previous word',
    {},
    async (app) => (await app.read(), (app.item.value = 'pear'), await app.read(), app.answer(95, 'apple'), app.answer(50, 'pear')),
    [50],
    [],
  ],
  [
    'the recording can not be sent',
    {},
    async (app) => (await app.tap(), app.breakSocket(), app.reading.stopRecording(), await pass(6000)),
    ['made up'],
    ['发送录音失败'],
  ],
  [
    'the recorder does not start, as the phone waits for a permission',
    {},
    async (app) => (app.blockRecorder(), await app.tap(), await pass(15000)),
    [],
    ['录音失败，请重试'],
  ],
  ['the recorder fails', {}, async (app) => (await app.tap(), app.recorderFails(), await pass(5000)), ['made up'], []],
  ['the recording is cancelled', {}, async (app) => (await app.tap(), app.reading.cancelRecording(), await pass(20000)), [], []],
  [
    'the recording is cancelled after it was sent',
    {},
    async (app) => (await app.read(), app.reading.cancelRecording(), app.answer(95)),
    [95],
    [],
  ],
  ['the page is hidden while recording', {}, async (app) => (await app.tap(), app.hide(), await pass(20000)), [], ['发送录音失败']],
  ['the socket fails', {}, async (app) => (await app.read(), app.socketFails(), await pass(20000)), [], ['语音服务连接失败，请重试']],
  [
    'no made-up score: the service does not answer for 15 s',
    strict,
    async (app) => (await app.read(), await pass(15000)),
    [],
    ['没有收到评分，请再读一次'],
  ],
  [
    'no made-up score: the service answers after 16 s',
    strict,
    async (app) => (await app.read(), await pass(16000), app.answer(75)),
    [75],
    ['没有收到评分，请再读一次'],
  ],
  [
    'no made-up score: the recording can not be sent',
    strict,
    async (app) => (await app.tap(), app.breakSocket(), app.reading.stopRecording(), await pass(300)),
    [],
    ['发送录音失败'],
  ],
  [
    'no made-up score: the recorder fails',
    strict,
    async (app) => (await app.tap(), app.recorderFails(), await pass(0)),
    [],
    ['录音失败，请重试'],
  ],
  [
    'the recorder fails before it has started',
    {},
    async (app) => (app.blockRecorder(), await app.tap(), app.recorderFails(), await pass(5000)),
    [],
    ['录音失败，请重试'],
  ],
  [
    'the system refuses the microphone',
    {},
    async (app) => (app.blockRecorder(), await app.tap(), app.recorderFails('NotAllowedError'), await pass(5000)),
    [],
    ['请先打开APP的麦克风权限'],
  ],
  [
    'no made-up score: the connection is lost',
    strict,
    async (app) => (await app.read(), app.disconnect()),
    [],
    ['语音服务连接失败，请重试'],
  ],
  ['no made-up score: the page is hidden', strict, async (app) => (await app.read(), app.hide(), app.answer(95)), [], []],
])('%s', async (_, options, act, scores, toasts) => {
  const app = await openReadAloudPage(options)
  // The times in the rows add up from the code's delays. For the time limit, 10300 ms is ten
  // countdown ticks plus 300 ms for sending. When the child reads again, the late 95 belongs to
  // the first attempt and leaves the second one running, which then gets its own made-up score 5 s
  // after it stops.
  await act(app)
  await pass(0)
  // Made-up scores are random, so a score from 60 to 80 that the row doesn't list becomes 'made
  // up': 67 does, while a listed 75 stays. Any other unexpected number also stays and fails the
  // comparison.
  expect(app.scores.map(([score]) => (scores.includes(score) ? score : score >= 60 && score <= 80 ? 'made up' : score))).toEqual(scores)
  expect(app.toasts()).toEqual(toasts)
  // Whatever happened, the child must be able to tap again.
  expect(app.reading.step).toBe('idle')
})

test.each<[string, boolean, () => unknown, string[]]>([
  ['the microphone is refused', true, () => vi.mocked(requestMicrophonePermission).mockResolvedValue(false), []],
  ['the microphone is refused', false, () => vi.mocked(requestMicrophonePermission).mockResolvedValue(false), ['请先打开APP的麦克风权限']],
  ['the signature is missing', true, () => vi.mocked(getVerificationJson).mockRejectedValue(new Error()), ['签名信息未加载']],
])('%s: nothing is recorded (asksForMicrophone: %s)', async (_, asksForMicrophone, prepare, toasts) => {
  // Must run before the page opens, because the permission and the signature are already requested
  // while `useReadAloud` is being set up.
  prepare()
  const app = await openReadAloudPage({ asksForMicrophone })
  await app.tap()
  expect(app.toasts()).toEqual(toasts)
  expect(record).not.toHaveBeenCalled()
  expect(app.reading.step).toBe('idle')
})

test.each<[string, () => unknown, Partial<ReadAloudOptions<string>>]>([
  ['is incomplete', () => vi.mocked(getVerificationJson).mockResolvedValue({ sig: '', timestamp: '1' }), {}],
  ['can not be loaded', () => vi.mocked(getVerificationJson).mockRejectedValue(new Error()), { readsUnsigned: true }],
])('if the signature %s, the child can read all the same, and gets a made-up score', async (_, prepare, options) => {
  prepare()
  const app = await openReadAloudPage(options)
  await app.read()
  await pass(5000)
  // An empty `sig` gives no complete signature, and a failed request gives none at all; in both
  // cases nothing is sent to authenticate.
  expect(app.sent).not.toContain('app')
  // The score is random here, so only the number of scores is compared.
  expect([app.scores.length, app.toasts()]).toEqual([1, []])
})

test.each([
  [true, 5000, '语音服务连接失败，请重试'],
  [false, 0, '语音服务连接中，请稍后重试'],
])('a toast says that the socket does not open (waitsForService: %s)', async (waitsForService, wait, text) => {
  const app = await openReadAloudPage({ waitsForService }, { opens: false })
  await app.tap()
  // 5000 ms is the default limit of `waitForWebSocket`. Without waiting, the toast has already
  // appeared during the tap.
  await pass(wait)
  expect(app.toasts()).toEqual([text])
  expect(app.reading.step).toBe('idle')
})

test('records if the user has granted the refused permission in the system settings', async () => {
  vi.mocked(requestMicrophonePermission).mockResolvedValue(false)
  const app = await openReadAloudPage({ asksForMicrophone: false })
  // Granted only after the page has opened, so the test passes only if the tap checks the
  // permission anew.
  vi.mocked(hasMicrophonePermission).mockReturnValue(true)
  await app.read()
  app.answer(95)
  expect([app.scores, app.toasts()]).toEqual([[[95, 'apple']], []])
})

test('after a lost connection, a tap reconnects at once', async () => {
  const app = await openReadAloudPage({ waitsForService: false }, { opens: false })
  app.socketFails()
  await app.tap()
  // The first call came from opening the page. The tap lasts just 100 ms, much less than the
  // reconnect interval of 5000 ms, so the second call isn't the automatic retry.
  expect(connectSocket).toHaveBeenCalledTimes(2)
})

test('a page that disconnects while it is hidden sends the signature again when it is shown', async () => {
  const app = await openReadAloudPage(strict)
  await app.tap()
  app.hide()
  app.page.onTop.value = true
  app.page.refresh()
  await pass(20)
  // The second 'app' is sent when the new socket opens, using the signature that is still in
  // memory. No bytes appear, since hiding the page discarded the recording.
  expect(app.sent).toEqual(['app', 'apple', 'app'])
  await app.read()
  app.answer(95)
  expect(app.scores).toEqual([[95, 'apple']])
})

test('discards the recording when the page closes', async () => {
  const app = await openReadAloudPage()
  await app.tap()
  // Ending the page ends the attempt's `Lifetime`, which discards the recording and stops the
  // timers, so no made-up score follows in the next 20 s.
  app.page.end()
  expect(app.discard).toHaveBeenCalled()
  await pass(20000)
  expect(app.scores).toEqual([])
})
