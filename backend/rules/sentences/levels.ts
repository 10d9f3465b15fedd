import type { SentenceLevel, TextSentenceList } from '@/api/sentence'
import type { Book } from '../../content'
import { sentenceTextsOf, type SentenceText } from '../../content/sentences'
import { joinedRecordingOf, SLOT_MARGIN } from '../../media/joined'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { addStudy, earnCoins, findDone, markDone, today } from '../ledger'
import { bookOf } from '../progress'

/* A child's progress in the sentence levels. In each, the child builds the sentences of one text. */

/** An unfinished round of a level. */
interface Round {
  /** Ids of the finished sentences. */
  built: number[]
  useTime: number
}

interface SentenceStudy {
  sentenceStudy: {
    /** The level opened last, by book id. */
    opened: Record<number, number>
    /** The most stars reached, by level id. Only finished levels have any. */
    stars: Record<number, number>
    /** By level id. */
    rounds: Record<number, Round>
  }
}

declare module '../../state' {
  interface Parent extends SentenceStudy {}
}

addParentFields<SentenceStudy>(() => ({ sentenceStudy: { opened: {}, stars: {}, rounds: {} } }))

const SENTENCE_BUILDING = { source: 4, type: 4 }
/** Milliseconds of silence that the app plays before a sentence. */
const PLAYED_SILENCE = 200

const clampedInteger = (value: unknown, min: number, max: number) => Math.min(Math.max(Math.floor(Number(value)) || 0, min), max)

export function sentenceTextOf(bookId: unknown, unitId: unknown) {
  const text = sentenceTextsOf(bookOf(bookId)).find(({ id }) => id === Number(unitId))
  if (!text) throw new Refusal('没有找到这个关卡')
  return text
}

export function sentenceLevelsOf({ sentenceStudy: { opened, stars } }: Parent, book: Book): SentenceLevel[] {
  const texts = sentenceTextsOf(book)
  const now = { orderNow: texts.findIndex(({ id }) => id === opened[book.id]) + 1, unitIdNow: opened[book.id] ?? 0 }
  return texts.map(({ id, name }, index) => ({
    unitId: id,
    unitName: name,
    order: index + 1,
    star: stars[id] ?? 0,
    isFinish: stars[id] ? 1 : 0,
    ...(index === 0 && now),
  }))
}

export function openSentenceLevel({ sentenceStudy }: Parent, { id, bookId }: SentenceText) {
  sentenceStudy.opened[bookId] = id
}

/** 62500 → "01:02.5" */
const formatClock = (ms: number) =>
  `${String(Math.floor(ms / 60_000)).padStart(2, '0')}:${((ms % 60_000) / 1000).toFixed(1).padStart(4, '0')}`

export function sentenceListOf({ sentenceStudy }: Parent, { id, name, sentences }: SentenceText): TextSentenceList {
  const { built, useTime } = sentenceStudy.rounds[id] ?? { built: [], useTime: 0 }
  const { path, timeSlots } = joinedRecordingOf(sentences.map(({ english }) => english))
  return {
    title: name,
    audioSrc: path,
    useTime,
    textUnitId: id,
    list: sentences.map((sentence, index) => ({
      sentenceId: sentence.id,
      content: sentence.english,
      translation: sentence.chinese,
      isFinish: built.includes(sentence.id) ? 1 : 0,
      startTime: formatClock(timeSlots[index]!.start + SLOT_MARGIN - PLAYED_SILENCE),
      endTime: formatClock(timeSlots[index]!.end),
    })),
  }
}

/** Stores an unfinished round. Ignores an empty list, which a page sends whose level could not be loaded. */
export function saveRound({ sentenceStudy }: Parent, { id, sentences }: SentenceText, list: unknown, useTime: unknown) {
  if (!Array.isArray(list)) throw new Refusal('请求格式不正确')
  if (!list.length) return
  const reported = list as ({ sentenceId?: unknown; isFinish?: unknown } | null)[]
  const finished = reported.filter((row) => Number(row?.isFinish) === 1).map((row) => Number(row?.sentenceId))
  const built = sentences.map((sentence) => sentence.id).filter((sentenceId) => finished.includes(sentenceId))
  // The app saves a finished level once more when its page closes. The next round must start from the beginning.
  if (sentenceStudy.stars[id] && built.length === sentences.length) delete sentenceStudy.rounds[id]
  else sentenceStudy.rounds[id] = { built, useTime: clampedInteger(useTime, 0, Number.MAX_SAFE_INTEGER) }
}

/** Stores a finished level. Once a day, it brings up to one coin for each sentence. */
export function finishSentenceLevel(
  parent: Parent,
  { id, bookId, sentences }: SentenceText,
  { star, trueNUm, useTime }: { star: number; trueNUm: number; useTime: number },
  day = today(),
) {
  const { stars, rounds } = parent.sentenceStudy
  const item = { bookId, businessId: id, ...SENTENCE_BUILDING }
  if (!findDone(parent, item, day).length) earnCoins(parent, clampedInteger(trueNUm, 0, sentences.length), '连词成句', day)
  markDone(parent, item, day)
  addStudy(parent, { seconds: useTime, sentences: sentences.length }, day)
  stars[id] = Math.max(stars[id] ?? 0, clampedInteger(star, 1, 3))
  delete rounds[id]
}
