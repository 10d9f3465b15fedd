import { createHash } from 'node:crypto'
import { Hono } from 'hono'
import { MPEGDecoder } from 'mpg123-decoder'
import type { WebSocket } from 'ws'
import { judgeReading } from './rules/listening'
import type { MessageHandler, SocketService } from './sockets'

/*
 * The speech-evaluation service: a socket at /ws that scores how a child reads a text aloud. The app sends
 *
 *   1. {app: {userId, sig, timestamp}}, once for each connection
 *   2. {request: {refText, coreType}}, the text that is to be read
 *   3. the recording, an mp3, as binary messages
 *   4. an empty binary message, which is answered with {refText, result}
 *
 * Browser tests can plan the answers that their own parent gets, with POST /test/speech:
 *
 *   {parent: id, answers: [{score: 95}, {score: 40, text: 'apple'}, {hold: true}, {delay: 6000}, {drop: true}]}
 *
 * Each reading takes the first answer that is left and fits its text. When all are used, recordings are scored as usual.
 *
 * POST /test/speech/refuse {refuse: true} makes the service refuse the connections of this browser, until {refuse: false}. It
 * works by a cookie, so send it with `page.request`.
 */

interface PlannedAnswer {
  /** Use this answer only when this text is read. */
  text?: string
  score?: number
  /** Scores of single words in a sentence: {cat: 0} if the child has left out "cat". */
  words?: Record<string, number>
  /** Don't send the answer before POST /test/speech/release {parent}. */
  hold?: boolean
  /** Send the answer after so many milliseconds. */
  delay?: number
  /** Cut the connection instead of answering. */
  drop?: boolean
}

interface Evaluation {
  refText: string
  /** "en.word.score" or, for a sentence with a score for each of its words, "en.sent.pron". */
  coreType: string
}

/** By parent id. */
const plannedAnswers = new Map<string, PlannedAnswer[]>()
/** By parent id: the functions that send the held answers. */
const heldAnswers = new Map<string, (() => void)[]>()
const REFUSAL_COOKIE = 'speech=refused'
/** In bytes. The app's recordings are at most ten seconds long, at 96 kbit/s: a quarter of this. */
const MAX_RECORDING_SIZE = 512 * 1024

export const speech: SocketService = {
  path: '/ws',
  refuses: ({ headers }) => !!headers.cookie?.includes(REFUSAL_COOKIE),
  connect,
}

interface Message {
  app?: Record<string, unknown>
  request?: Record<string, unknown>
}

function textOf(value: unknown = '') {
  if (typeof value !== 'string') throw new TypeError('a text was expected')
  return value
}

function connect(socket: WebSocket): MessageHandler {
  let userId = ''
  let evaluation: Evaluation | undefined
  const recording = Buffer.allocUnsafe(MAX_RECORDING_SIZE)
  let receivedBytes = 0

  return (message, isBinary) => {
    if (isBinary) {
      if (receivedBytes + message.length > MAX_RECORDING_SIZE) throw new RangeError('a recording without end')
      if (message.length) return (receivedBytes += message.copy(recording, receivedBytes))
      const answering = evaluation && answer(socket, userId, evaluation, Buffer.from(recording.subarray(0, receivedBytes)))
      evaluation = undefined
      receivedBytes = 0
      return answering
    }
    const { app, request } = JSON.parse(message.toString()) as Message
    if (app?.sig && app.timestamp) userId = textOf(app.userId).replaceAll('"', '')
    if (request && userId) evaluation = { refText: textOf(request.refText), coreType: textOf(request.coreType) }
  }
}

async function answer(socket: WebSocket, userId: string, { refText, coreType }: Evaluation, recording: Uint8Array) {
  const plans = plannedAnswers.get(userId) ?? []
  const index = plans.findIndex(({ text }) => text === undefined || text === refText)
  const plan = index < 0 ? {} : plans.splice(index, 1)[0]!
  if (plan.drop) return socket.terminate()
  const overall = plan.score ?? (await scoreRecording(recording, refText))
  const result = coreType.startsWith('en.sent') ? sentenceResultOf(overall, refText, recording, plan.words) : { overall }
  const reply = () => socket.send(JSON.stringify({ refText, result }))
  if (plan.hold) heldAnswers.set(userId, [...(heldAnswers.get(userId) ?? []), reply])
  else setTimeout(reply, plan.delay ?? 0)
}

async function scoreRecording(recording: Uint8Array, refText: string) {
  const decoder = new MPEGDecoder()
  await decoder.ready
  try {
    const { channelData, sampleRate } = decoder.decode(recording)
    return channelData[0] ? judgeReading(channelData[0], sampleRate, refText) : 0
  } finally {
    decoder.free()
  }
}

/**
 * Makes up the scores of a sentence's words, its accuracy and its fluency. They differ from the overall score by up to 8 points. The
 * differences are taken from a hash of the recording, so that the same recording always gets the same scores.
 */
function sentenceResultOf(overall: number, refText: string, recording: Uint8Array, plannedWords: Record<string, number> = {}) {
  const digest = createHash('sha1').update(recording).digest()
  const varyScore = (index: number) => (overall ? Math.max(0, Math.min(100, overall + (digest[index % digest.length]! % 17) - 8)) : 0)
  const plannedScores = new Map(Object.entries(plannedWords))
  // Labels keep commas and quotation marks, as in "Hello,": the app finds a word in its text by this label.
  const labels = refText.match(/\S+/g)?.map((word) => word.replace(/[!?.]+$/, '')) ?? []
  const details = labels.map((lab, index) => ({ lab, score: plannedScores.get(lab) ?? varyScore(index + 3) }))
  return {
    overall,
    integrity: Math.round((100 * details.filter(({ score }) => score > 0).length) / (details.length || 1)),
    accuracy: varyScore(1),
    fluency: { overall: varyScore(2) },
    details,
  }
}

export const speechControls = new Hono()

speechControls.post('/', async (context) => {
  const { parent, answers } = await context.req.json<{ parent: number; answers: PlannedAnswer[] }>()
  plannedAnswers.set(String(parent), answers)
  return context.json({})
})

speechControls.post('/release', async (context) => {
  const { parent } = await context.req.json<{ parent: number }>()
  for (const reply of heldAnswers.get(String(parent)) ?? []) reply()
  heldAnswers.delete(String(parent))
  return context.json({})
})

speechControls.post('/refuse', async (context) => {
  const { refuse } = await context.req.json<{ refuse: boolean }>()
  context.header('set-cookie', `${REFUSAL_COOKIE}; Path=/${refuse ? '' : '; Max-Age=0'}`)
  return context.json({})
})
