import { computed, onScopeDispose, reactive, watch } from 'vue'
import { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { record, type Recording } from '@/phone/recorder'
import { toast } from '@/phone/screen'
import { useUserStore } from '@/store/user'
import {
  EVAL_RECORDER_SETTINGS,
  evalStartMessage,
  fallbackEvalScore,
  liftEvalScore,
  type EvalApp,
  type EvalResult,
  type EvalStartMessage,
} from './evaluation'
import { mayRecord, requestMicrophonePermission } from './permission'
import { sendRecordingToWebSocket } from './recording'
import { speechService } from './service'

/** Where an attempt stands: asking the service, hearing the child, waiting for the score. */
export type ReadAloudStep = 'idle' | 'starting' | 'recording' | 'waiting'

export interface ReadAloudOptions<Item> {
  /** The word or sentence to read now. A score counts only while it is still the one that was read. */
  item: () => Item | null | undefined
  text: (item: Item) => string
  /** Also called for a late score of the same item. A made-up score has no `result`. */
  onScore: (score: number, item: Item, result?: EvalResult) => void
  /** The recorder is about to start: let nothing sound. */
  onRecord?: () => void
  /** The score of the service's `overall`. */
  score?: (overall: number) => number
  /** Make a score up when none comes. Otherwise an attempt without an answer ends unscored. */
  fallback?: boolean
  /** A start message that differs from the usual one. */
  startMessage?: (usual: EvalStartMessage, item: Item, app: EvalApp | undefined) => object
  /** A tap asks for the microphone and waits for the socket; otherwise it is refused while one is missing. */
  patient?: boolean
  /** A tap asks for a refused microphone again; as `patient` unless it is given. */
  asksAgain?: boolean
  /** A tap connects a closed socket again. Otherwise that is left to the socket's own attempts, while it makes any. */
  reconnects?: boolean
  /** Milliseconds from the start message to the recorder's start. */
  recordAfter?: number
  /** A hidden page ends its recording; 'disconnect' closes the socket as well; 'ignore' heeds neither hide nor show. */
  hidden?: 'stop' | 'disconnect' | 'ignore'
  /** The service is told the user's id as a text, in quotes, rather than as a number. */
  idAsText?: boolean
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
const CONNECTION_FAILED = '语音服务连接失败，请重试'
const MICROPHONE_REFUSED = '请先打开APP的麦克风权限'
const RECORDING_FAILED = '录音失败，请重试'
const SEND_FAILED = '发送录音失败'

/** The system keeps the microphone from the app, whatever the app has been allowed. */
const isRefusal = (error: unknown) => error instanceof Error && error.name === 'NotAllowedError'

/** Reads a word or sentence aloud for a score, on one page. */
export function useReadAloud<Item>(options: ReadAloudOptions<Item>) {
  const { item, score: scoreOf = liftEvalScore, fallback = true, patient = true, enabled = () => true } = options
  const { asksAgain = patient, reconnects = true, recordAfter = BEFORE_RECORDING, hidden = 'stop' } = options
  const page = usePage()
  const user = useUserStore()

  let attempt: Attempt<Item> | undefined
  /** Readings that the service has, or will have, an answer to. */
  let answerable: Attempt<Item>[] = []

  const reading = reactive({
    step: 'idle' as ReadAloudStep,
    isRead: computed((): boolean => reading.step === 'recording'),
    isEvaluating: computed((): boolean => reading.step === 'recording' || reading.step === 'waiting'),
    recordingCountdown: SECONDS,
    currentWordScore: null as number | null,
    /** The microphone may be used, as far as the last look tells. */
    granted: !asksAgain,
    latestRecordingPath: '',
    changeReadStatus,
    stopRecording,
    reset,
  })

  const service = speechService({
    userId: () => (options.idAsText ? String(user.userInfo.id ?? '') : user.userInfo.id),
    result: handleEvaluationResult,
    error: () => fail(CONNECTION_FAILED),
    close: () => fallback || fail(CONNECTION_FAILED),
  })
  const { client } = service

  async function checkMicPermission() {
    try {
      reading.granted = await requestMicrophonePermission()
    } catch (error) {
      console.warn('microphone permission', error)
    }
  }

  /* One attempt */

  /** The record button. */
  async function changeReadStatus() {
    // A second tap of the same start.
    if (reading.step === 'starting') return
    if (reading.step !== 'idle') return toast('正在评测中，请稍后再试')
    const life = new Lifetime()
    const mine: Attempt<Item> = (attempt = { item: item(), text: '', life })
    reading.step = 'starting'
    const obstacle = await prepare(mine)
    if (!life.alive) return
    if (obstacle !== undefined) {
      end()
      if (obstacle) toast(obstacle)
      return
    }
    await life.pause(recordAfter)
    startRecording(mine)
  }

  /** Gets everything ready and tells the service. Answers with what stands in the way, '' when the user knows. */
  async function prepare(mine: Attempt<Item>) {
    if (!reading.granted && !asksAgain) {
      // It may have been allowed in the phone's settings since.
      reading.granted = mayRecord()
      if (!reading.granted) return MICROPHONE_REFUSED
    }
    if (!reading.granted) await checkMicPermission()
    if (!reading.granted) return ''
    if (!service.hasSignature()) {
      void service.getVerificationJsons()
      return '签名信息未加载'
    }
    mine.text = mine.item == null ? '' : options.text(mine.item)
    if (mine.item == null || !mine.text) return '单词信息错误'
    if (reconnects || !client.isRetrying()) service.initWebSocket()
    if (!client.isConnected) {
      if (!patient) return '语音服务连接中，请稍后重试'
      if (!(await service.waitForWebSocket(mine.life))) return CONNECTION_FAILED
    }
    const usual = evalStartMessage(mine.text)
    const message = options.startMessage?.(usual, mine.item, service.app()) ?? usual
    mine.announced = await client.sendNow(message)
    if (!mine.announced) return CONNECTION_FAILED
  }

  function startRecording(mine: Attempt<Item>) {
    const { life } = mine
    options.onRecord?.()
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

  async function send(mine: Attempt<Item>, path: string) {
    reading.latestRecordingPath = path
    // The recorder may have reached its own limit first.
    awaitScore(mine)
    answerable.push(mine)
    try {
      await sendRecordingToWebSocket(client, path, { delayMs: 200 })
    } catch {
      answerable = answerable.filter((other) => other !== mine)
      if (!mine.life.alive) return
      toast(SEND_FAILED)
      if (!fallback) end()
    }
  }

  function end() {
    attempt?.life.end()
    attempt = undefined
    reading.step = 'idle'
  }

  /** Ends a reading that the service knows of without a score. */
  function fail(message: string) {
    if (!attempt?.announced) return
    end()
    toast(message)
  }

  /* The answer */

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

  /** Forgets score, own recording and attempt. Happens by itself when the item changes. */
  function reset() {
    end()
    for (const earlier of answerable) earlier.forgotten = true
    reading.currentWordScore = null
    reading.latestRecordingPath = ''
  }

  /* The page */

  function open() {
    void checkMicPermission()
    void service.getVerificationJsons()
    service.initWebSocket()
  }

  function close() {
    end()
    answerable = []
    service.close()
  }

  watch(item, reset, { flush: 'sync' })
  watch(enabled, (on) => (on ? open() : reset()), { immediate: true })
  page.onShow(() => {
    if (!enabled() || hidden === 'ignore') return
    void checkMicPermission()
    if (hidden === 'disconnect') service.initWebSocket()
  })
  page.onHide(() => {
    if (hidden === 'ignore') return
    if (hidden === 'disconnect') client.close()
    if (!fallback) answerable = []
    else if (reading.step === 'waiting') return
    else if (reading.step === 'recording') toast(SEND_FAILED)
    end()
  })
  page.atEnd(close)
  onScopeDispose(close)

  return reading
}
