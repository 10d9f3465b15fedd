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

/** In `starting`, the service and the recorder are being prepared. In `waiting`, the score is awaited. */
export type ReadAloudStep = 'idle' | 'starting' | 'recording' | 'waiting'

export interface ReadAloudOptions<Item> extends ReadinessOptions<Item> {
  /** Returns the word or sentence to read now. When it changes, a score of the previous one is ignored. */
  item: () => Item | null | undefined
  text: (item: Item) => string
  /** Called before the recording starts, which waits for the returned promise. All sounds must stop here. */
  onRecord?: () => void | Promise<void>
  /**
   * Receives the score. If the service does not answer in time, that is a made-up score, and `result` is undefined. The service's own score
   * may still follow, in a second call.
   */
  onScore: (score: number, item: Item, result?: EvalResult) => void
  /** Converts the service's `overall` to the score that is shown. By default, that is `liftEvalScore`. */
  score?: (overall: number) => number
  /**
   * If the service does not answer, a score is made up (the default). With `false`, the child is asked to read again, and the connection
   * is closed while the page is hidden.
   */
  fallback?: boolean
  /** Whether scoring is switched on, if the user can choose that. */
  enabled?: () => boolean
}

interface Attempt<Item> {
  item: Item | null | undefined
  text: string
  /** Ends together with the attempt, and stops its timers and its recorder. */
  life: Lifetime
  /** Whether the service has been told which text will be read. */
  isPrepared?: boolean
  recording?: Recording
  /** Whether the child has gone on to another item. A late score is ignored then, even if the child has come back to the first item. */
  isOutdated?: boolean
}

const MAX_RECORDING_SECONDS = EVAL_RECORDER_SETTINGS.duration / 1000
const RECORDING_DELAY = 100
/** After this time without an answer, a score is made up. */
const FALLBACK_SCORE_DELAY = 5000
const SCORE_TIMEOUT = 15000
const RECORDER_START_TIMEOUT = 15000
const RECORDING_FAILED = '录音失败，请重试'
const SEND_FAILED = '发送录音失败'

/** Whether the system refuses the microphone. It may do so although the app has the permission. */
const isMicrophoneRefusal = (error: unknown) => error instanceof Error && error.name === 'NotAllowedError'

/** Records how the child reads a word or sentence aloud, and gets a score for it. The recording stops when the page is hidden. */
export function useReadAloud<Item>(options: ReadAloudOptions<Item>) {
  const page = usePage()
  const user = useUserStore()
  const service = createSpeechService(() => user.userInfo.id)
  const reading = useReadAloudWith(service, options)
  page.onShow(reading.handlePageShow)
  page.onHide(reading.handlePageHide)
  return reading
}

/** Like `useReadAloud`, but uses the given connection to the speech service, and goes on recording while the page is hidden. */
export function useReadAloudWith<Item>(service: SpeechService, options: ReadAloudOptions<Item>) {
  const { item, score: scoreOf = liftEvalScore, fallback = true, enabled = () => true } = options
  const { granted, checkMicPermission, prepare } = useReadiness(service, options)

  let currentAttempt: Attempt<Item> | undefined
  /** The attempts whose recordings were sent. Their scores may arrive late. */
  let sentAttempts: Attempt<Item>[] = []

  const reading = reactive({
    step: 'idle' as ReadAloudStep,
    isRead: computed((): boolean => reading.step === 'recording'),
    recordingCountdown: MAX_RECORDING_SECONDS,
    currentWordScore: null as number | null,
    latestRecordingPath: '',
    granted,
    changeReadStatus,
    stopRecording,
    cancelRecording,
    handlePageShow,
    handlePageHide,
  })

  /* An attempt to read the item. */

  /** Starts a recording, after a tap on the microphone. */
  async function changeReadStatus() {
    // Ignore a double tap.
    if (reading.step === 'starting') return
    if (reading.step !== 'idle') return toast('正在评测中，请稍后再试')
    const itemToRead = item()
    const attempt: Attempt<Item> = { item: itemToRead, text: itemToRead == null ? '' : options.text(itemToRead), life: new Lifetime() }
    currentAttempt = attempt
    reading.step = 'starting'
    const objection = await prepare(attempt)
    if (!attempt.life.alive) return
    if (objection !== undefined) {
      end()
      if (objection) toast(objection)
      return
    }
    attempt.isPrepared = true
    await attempt.life.pause(RECORDING_DELAY)
    await options.onRecord?.()
    if (attempt.life.alive) startRecording(attempt)
  }

  function startRecording(attempt: Attempt<Item>) {
    const { life } = attempt
    const recording = (attempt.recording = record(EVAL_RECORDER_SETTINGS))
    life.atEnd(recording.discard)
    // Needs a time limit: while the phone shows its own dialog for the microphone permission, the recorder neither starts nor fails.
    const startTimeout = life.after(RECORDER_START_TIMEOUT, () => fail(RECORDING_FAILED))
    void recording.started.then(() => {
      if (!life.alive) return
      clearTimeout(startTimeout)
      reading.recordingCountdown = MAX_RECORDING_SECONDS
      reading.step = 'recording'
      life.every(1000, () => {
        if (reading.step === 'recording' && --reading.recordingCountdown <= 0) stopRecording()
      })
    })
    recording.file.then(
      ({ path }) => {
        if (life.alive) void send(attempt, path)
      },
      (error: unknown) => {
        console.error('录音错误', error)
        if (!life.alive) return
        // If the recording has not even started, the child hasn't read anything: no score is made up.
        if (fallback && reading.step !== 'starting') awaitScore(attempt)
        else fail(isMicrophoneRefusal(error) ? MICROPHONE_REFUSED : RECORDING_FAILED)
      },
    )
  }

  /** Ends the recording and sends it: the child has tapped "读完了", or the time is up. */
  function stopRecording() {
    if (!currentAttempt || reading.step !== 'recording') return
    currentAttempt.recording?.stop()
    awaitScore(currentAttempt)
  }

  /** Discards an unfinished recording. If it is finished already, its score still counts. */
  function cancelRecording() {
    if (reading.step !== 'waiting') end()
  }

  async function send(attempt: Attempt<Item>, path: string) {
    reading.latestRecordingPath = path
    // `stopRecording` has already done this, unless the recorder has stopped by itself, at its own time limit.
    awaitScore(attempt)
    sentAttempts.push(attempt)
    try {
      await sendRecordingToWebSocket(service.client, path, { delayMs: 200 })
    } catch {
      sentAttempts = sentAttempts.filter((other) => other !== attempt)
      if (!attempt.life.alive) return
      toast(SEND_FAILED)
      if (!fallback) end()
    }
  }

  function awaitScore({ life }: Attempt<Item>) {
    if (reading.step === 'waiting') return
    reading.step = 'waiting'
    if (fallback) {
      life.after(FALLBACK_SCORE_DELAY, () => {
        end()
        showScore(fallbackEvalScore())
      })
    } else life.after(SCORE_TIMEOUT, () => fail('没有收到评分，请再读一次'))
  }

  /** Ends the attempt without a score. Does nothing while it is being prepared: `prepare` reports its own errors. */
  function fail(message: string) {
    if (!currentAttempt?.isPrepared) return
    end()
    toast(message)
  }

  function end() {
    currentAttempt?.life.end()
    currentAttempt = undefined
    reading.step = 'idle'
  }

  /* The answer of the service. */

  service.listen({
    result: handleEvaluationResult,
    error: () => fail(CONNECTION_FAILED),
    close: () => fallback || fail(CONNECTION_FAILED),
  })

  function handleEvaluationResult(result: EvalResult, refText?: string) {
    // A late result may belong to an earlier attempt, which is found by its text. If none is found, assume the latest attempt.
    const attempt = sentAttempts.filter(({ text }) => text === refText).at(-1) ?? sentAttempts.at(-1)
    if (!attempt || attempt.isOutdated || !enabled() || attempt.item !== item()) return
    const overall = Number(result.overall) || 0
    if (attempt === currentAttempt) end()
    showScore(scoreOf(overall), result)
  }

  function showScore(score: number, result?: EvalResult) {
    const scoredItem = item()
    if (scoredItem == null) return
    reading.currentWordScore = score
    options.onScore(score, scoredItem, result)
  }

  /* Changes of the page and the item. */

  watch(item, reset, { flush: 'sync' })
  watch(enabled, (isEnabled) => (isEnabled ? connect() : reset()), { immediate: true })
  usePage().atEnd(close)
  onScopeDispose(close)

  function connect() {
    void checkMicPermission()
    void service.getVerificationJsons()
    service.initWebSocket()
  }

  /** Clears the score and the recording, when the item changes or scoring is switched off. */
  function reset() {
    end()
    for (const attempt of sentAttempts) attempt.isOutdated = true
    reading.currentWordScore = null
    reading.latestRecordingPath = ''
  }

  function handlePageShow() {
    if (!enabled()) return
    void checkMicPermission()
    if (!fallback) service.initWebSocket()
  }

  function handlePageHide() {
    if (fallback) {
      if (reading.step === 'recording') toast(SEND_FAILED)
      return cancelRecording()
    }
    service.client.close()
    sentAttempts = []
    end()
  }

  function close() {
    end()
    sentAttempts = []
    service.close()
  }

  return reading
}
