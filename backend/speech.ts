import { createHash } from 'node:crypto'
import { Hono } from 'hono'
import { MPEGDecoder } from 'mpg123-decoder'
import type { WebSocket } from 'ws'
import { judgeReading } from './rules/listening'
import type { Listener, SocketService } from './sockets'

/*
 * The speech-evaluation service at /ws. A connection says who it is ({app}), starts an evaluation
 * ({request}), sends the recording as one mp3 and an empty frame, and gets one answer.
 *
 * Browser tests set what becomes of their own parent's readings by POST /test/speech:
 *   {parent: id, answers: [{score: 95}, {score: 40, text: 'apple'}, {hold: true}, {delay: 6000}, {drop: true}]}
 * The next readings take the answers in order; one with a `text` waits for that text. `hold` keeps the
 * answer until POST /test/speech/release {parent}; `delay` is in ms; `drop` cuts the connection (1006).
 * `words` gives single words of a sentence their scores: {words: {cat: 0}} leaves "cat" out.
 * POST /test/speech/refuse {refuse: true | false} refuses this browser's connections: sent by
 * `page.request`, it leaves a cookie with the browser.
 */

interface PlannedAnswer {
  text?: string
  score?: number
  words?: Record<string, number>
  hold?: boolean
  delay?: number
  drop?: boolean
}

interface Evaluation {
  refText: string
  /** Sentences are also judged word by word. */
  coreType: string
}

const planned = new Map<string, PlannedAnswer[]>()
const held = new Map<string, (() => void)[]>()
const REFUSED = 'speech=refused'
/** In bytes: four times what the app records at most, ten seconds at 96 kbit/s. */
const LARGEST_RECORDING = 512 * 1024

export const speech: SocketService = {
  path: '/ws',
  refuses: ({ headers }) => !!headers.cookie?.includes(REFUSED),
  connect: listen,
}

interface Message {
  app?: Record<string, unknown>
  request?: Record<string, unknown>
}

function textOf(value: unknown = '') {
  if (typeof value !== 'string') throw new TypeError('a text was expected')
  return value
}

function listen(socket: WebSocket): Listener {
  let userId = ''
  let evaluation: Evaluation | undefined
  const recording = Buffer.allocUnsafe(LARGEST_RECORDING)
  let heard = 0

  return (message, isBinary) => {
    if (isBinary) {
      if (heard + message.length > LARGEST_RECORDING) throw new RangeError('a recording without end')
      if (message.length) return (heard += message.copy(recording, heard))
      const answering = evaluation && answer(socket, userId, evaluation, Buffer.from(recording.subarray(0, heard)))
      evaluation = undefined
      heard = 0
      return answering
    }
    const { app, request } = JSON.parse(message.toString()) as Message
    if (app?.sig && app.timestamp) userId = textOf(app.userId).replaceAll('"', '')
    if (request && userId) evaluation = { refText: textOf(request.refText), coreType: textOf(request.coreType) }
  }
}

async function answer(socket: WebSocket, userId: string, { refText, coreType }: Evaluation, recording: Uint8Array) {
  const plans = planned.get(userId) ?? []
  const index = plans.findIndex(({ text }) => text === undefined || text === refText)
  const plan = index < 0 ? {} : plans.splice(index, 1)[0]!
  if (plan.drop) return socket.terminate()
  const overall = plan.score ?? (await listenTo(recording, refText))
  const result = coreType.startsWith('en.sent') ? sentenceResultOf(overall, refText, recording, plan.words) : { overall }
  const reply = () => socket.send(JSON.stringify({ refText, result }))
  if (plan.hold) held.set(userId, [...(held.get(userId) ?? []), reply])
  else setTimeout(reply, plan.delay ?? 0)
}

async function listenTo(recording: Uint8Array, refText: string) {
  const decoder = new MPEGDecoder()
  await decoder.ready
  try {
    const { channelData, sampleRate } = decoder.decode(recording)
    return channelData[0] ? judgeReading(channelData[0], sampleRate, refText) : 0
  } finally {
    decoder.free()
  }
}

/** A few points up or down from the whole, the same for the same recording. */
function sentenceResultOf(overall: number, refText: string, recording: Uint8Array, plannedWords: Record<string, number> = {}) {
  const digest = createHash('sha1').update(recording).digest()
  const near = (index: number) => (overall ? Math.max(0, Math.min(100, overall + (digest[index % digest.length]! % 17) - 8)) : 0)
  const given = new Map(Object.entries(plannedWords))
  // A word is named as it is written, with its comma or quotation mark: the app finds it again by that name.
  const labels = refText.match(/\S+/g)?.map((word) => word.replace(/[!?.]+$/, '')) ?? []
  const details = labels.map((lab, index) => ({ lab, score: given.get(lab) ?? near(index + 3) }))
  return {
    overall,
    integrity: Math.round((100 * details.filter(({ score }) => score > 0).length) / (details.length || 1)),
    accuracy: near(1),
    fluency: { overall: near(2) },
    details,
  }
}

export const speechControls = new Hono()

speechControls.post('/', async (context) => {
  const { parent, answers } = await context.req.json<{ parent: number; answers: PlannedAnswer[] }>()
  planned.set(String(parent), answers)
  return context.json({})
})

speechControls.post('/release', async (context) => {
  const { parent } = await context.req.json<{ parent: number }>()
  for (const reply of held.get(String(parent)) ?? []) reply()
  held.delete(String(parent))
  return context.json({})
})

speechControls.post('/refuse', async (context) => {
  const { refuse } = await context.req.json<{ refuse: boolean }>()
  context.header('set-cookie', `${REFUSED}; Path=/${refuse ? '' : '; Max-Age=0'}`)
  return context.json({})
})
