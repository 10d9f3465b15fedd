import { computed, onScopeDispose, reactive, watch } from 'vue'
import { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { record, type Recording } from '@/phone/recorder'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import { EVAL_RECORDER_SETTINGS, fallbackEvalScore, liftEvalScore, type EvalResult } from './evaluation'
import { sendRecordingToWebSocket } from './recording'
import { createSpeechService, type SpeechService } from './service'
import { CONNECTION_FAILED, MICROPHONE_REFUSED, useReadiness, type ReadinessOptions } from './useReadiness'

/** Where a reading stands: getting ready, hearing the child, waiting for the score. */
export type ReadAloudStep = 'idle' | 'starting' | 'recording' | 'waiting'

export interface ReadAloudOptions<Item> extends ReadinessOptions<Item> {
  /** The word or sentence to read now. A score counts only while it is still the one that was read. */
  item: () => Item | null | undefined
  text: (item: Item) => string
  /** The recorder is about to start, and waits for this: let nothing sound. */
  onRecord?: () => void | Promise<void>
  /** Also called for a late score of the same item. A made-up score has no `result`. */
  onScore: (score: number, item: Item, result?: EvalResult) => void
  /** The score for the service's `overall`. Unless it is given, a fair reading counts as a good one. */
  score?: (overall: number) => number
  /** Make a score up when none comes. Otherwise the reading ends without one, and a hidden page disconnects. */
  fallback?: boolean
  /** For scoring that can be switched off. */
  enabled?: () => boolean
}

interface Attempt<Item> {
  item: Item | null | undefined
  text: string
  /** Timers and recorder of the attempt end with it. */
  life: Lifetime
  /** The service has been told, and waits for the recording. */
  announced?: boolean
  recording?: Recording
  /** Its item was left: its answer counts no more, even if the item comes back. */
  forgotten?: boolean
}

const SECONDS = EVAL_RECORDER_SETTINGS.duration / 1000
const BEFORE_RECORDING = 100
const FALLBACK_AFTER = 5000
const GIVE_UP_AFTER = 15000
const RECORDING_FAILED = '录音失败，请重试'
const SEND_FAILED = '发送录音失败'

/** The system keeps the microphone from the app, whatever the app has been allowed. */
const isRefusal = (error: unknown) => error instanceof Error && error.name === 'NotAllowedError'

/** Reads a word or sentence aloud for a score, on a page that rests while it is hidden. */
export function useReadAloud<Item>(options: ReadAloudOptions<Item>) {
  const page = usePage()
  const user = useUserStore()
  const service = createSpeechService(() => user.userInfo.id)
  const reading = useReadAloudWith(service, options)
  page.onShow(reading.wake)
  page.onHide(reading.rest)
  return reading
}

/** The same over a connection of the caller's, whether or not the page shows. */
export function useReadAloudWith<Item>(service: SpeechService, options: ReadAloudOptions<Item>) {
  const { item, score: scoreOf = liftEvalScore, fallback = true, enabled = () => true } = options
  const { granted, checkMicPermission, announce } = useReadiness(service, options)

  let attempt: Attempt<Item> | undefined
  /** Readings that the service has, or will have, an answer to. */
  let answerable: Attempt<Item>[] = []

  const reading = reactive({
    step: 'idle' as ReadAloudStep,
    isRead: computed((): boolean => reading.step === 'recording'),
    recordingCountdown: SECONDS,
    currentWordScore: null as number | null,
    latestRecordingPath: '',
    granted,
    changeReadStatus,
    stopRecording,
    cancelRecording,
    wake,
    rest,
  })

  /* One attempt */

  /** The record button. */
  async function changeReadStatus() {
    // A second tap of the same start.
    if (reading.step === 'starting') return
    if (reading.step !== 'idle') return toast('正在评测中，请稍后再试')
    const read = item()
    const mine: Attempt<Item> = { item: read, text: read == null ? '' : options.text(read), life: new Lifetime() }
    attempt = mine
    reading.step = 'starting'
    const obstacle = await announce(mine)
    if (!mine.life.alive) return
    if (obstacle !== undefined) {
      end()
      if (obstacle) toast(obstacle)
      return
    }
    mine.announced = true
    await mine.life.pause(BEFORE_RECORDING)
    await options.onRecord?.()
    if (mine.life.alive) startRecording(mine)
  }

  function startRecording(mine: Attempt<Item>) {
    const { life } = mine
    const recording = (mine.recording = record(EVAL_RECORDER_SETTINGS))
    life.atEnd(recording.discard)
    // The phone's own question about the microphone can stay without an answer.
    const deaf = life.after(GIVE_UP_AFTER, () => fail(RECORDING_FAILED))
    void recording.started.then(() => {
      if (!life.alive) return
      clearTimeout(deaf)
      reading.recordingCountdown = SECONDS
      reading.step = 'recording'
      life.every(1000, () => {
        if (reading.step === 'recording' && --reading.recordingCountdown <= 0) stopRecording()
      })
    })
    recording.file.then(
      ({ path }) => {
        if (life.alive) void send(mine, path)
      },
      (error: unknown) => {
        console.error('录音错误', error)
        if (!life.alive) return
        // No score is made up for what could not even begin.
        if (fallback && reading.step !== 'starting') awaitScore(mine)
        else fail(isRefusal(error) ? MICROPHONE_REFUSED : RECORDING_FAILED)
      },
    )
  }

  /** "读完了", or the time is up. */
  function stopRecording() {
    if (!attempt || reading.step !== 'recording') return
    attempt.recording?.stop()
    awaitScore(attempt)
  }

  /** The child turns to something else: nothing comes of what was being recorded. A score that is on its way still counts. */
  function cancelRecording() {
    if (reading.step !== 'waiting') end()
  }

  async function send(mine: Attempt<Item>, path: string) {
    reading.latestRecordingPath = path
    // The recorder may have reached its own limit first.
    awaitScore(mine)
    answerable.push(mine)
    try {
      await sendRecordingToWebSocket(service.client, path, { delayMs: 200 })
    } catch {
      answerable = answerable.filter((other) => other !== mine)
      if (!mine.life.alive) return
      toast(SEND_FAILED)
      if (!fallback) end()
    }
  }

  function awaitScore({ life }: Attempt<Item>) {
    if (reading.step === 'waiting') return
    reading.step = 'waiting'
    if (fallback) {
      life.after(FALLBACK_AFTER, () => {
        end()
        settle(fallbackEvalScore())
      })
    } else life.after(GIVE_UP_AFTER, () => fail('没有收到评分，请再读一次'))
  }

  /** Ends a reading that the service knows of without a score. */
  function fail(message: string) {
    if (!attempt?.announced) return
    end()
    toast(message)
  }

  function end() {
    attempt?.life.end()
    attempt = undefined
    reading.step = 'idle'
  }

  /* The answer */

  service.listen({
    result: handleEvaluationResult,
    error: () => fail(CONNECTION_FAILED),
    close: () => fallback || fail(CONNECTION_FAILED),
  })

  /** An answer that names its text is told from one to a later reading. */
  function handleEvaluationResult(result: EvalResult, refText?: string) {
    const answered = answerable.filter(({ text }) => text === refText).at(-1) ?? answerable.at(-1)
    if (!answered || answered.forgotten || !enabled() || answered.item !== item()) return
    const overall = Number(result.overall) || 0
    if (attempt === answered) end()
    settle(scoreOf(overall), result)
  }

  function settle(score: number, result?: EvalResult) {
    const read = item()
    if (read == null) return
    reading.currentWordScore = score
    options.onScore(score, read, result)
  }

  /* The page */

  watch(item, reset, { flush: 'sync' })
  watch(enabled, (on) => (on ? open() : reset()), { immediate: true })
  usePage().atEnd(close)
  onScopeDispose(close)

  function open() {
    void checkMicPermission()
    void service.getVerificationJsons()
    service.initWebSocket()
  }

  /** What was read is gone, and with it score, own recording and attempt. */
  function reset() {
    end()
    for (const earlier of answerable) earlier.forgotten = true
    reading.currentWordScore = null
    reading.latestRecordingPath = ''
  }

  /** The page shows. */
  function wake() {
    if (!enabled()) return
    void checkMicPermission()
    if (!fallback) service.initWebSocket()
  }

  /** The page is hidden. */
  function rest() {
    if (fallback) {
      if (reading.step === 'recording') toast(SEND_FAILED)
      return cancelRecording()
    }
    service.client.close()
    answerable = []
    end()
  }

  function close() {
    end()
    answerable = []
    service.close()
  }

  return reading
}
