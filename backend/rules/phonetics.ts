import type { PhoneticItem, PhoneticResult, PhoneticScores, RelatedWord } from '@/api/phonetic'
import { senseOf } from '../content'
import { examplesOf, exampleWordById, soundById, sounds, type Sound } from '../content/sounds'
import { pictureOf } from '../media/pictures/content'
import { audioOf, soundAudioOf } from '../media/speech'
import { soundVideoOf } from '../media/video/sounds'
import { Refusal } from '../refusal'
import { addParentFields, parentWithId, type Parent } from '../state'
import { addStudy, earnCoins, minutesOf, nameAndAvatarOf, today } from './ledger'
import { unguessableId } from './sharing'

interface Reading {
  soundId: number
  score: number
}

interface PhoneticLesson {
  id: number
  seconds: number
  coins: number
  readings: Reading[]
}

interface Phonetics {
  phonetics: {
    /** The latest score of each sound, by its id. */
    scores: Record<number, number>
    lessons: PhoneticLesson[]
  }
}

declare module '../state' {
  interface Parent extends Phonetics {}
}

addParentFields<Phonetics>(() => ({ phonetics: { scores: {}, lessons: [] } }))

const MIN_GOOD_SCORE = 90
/** The lesson of each `kind` of sound. Long and short vowels share a lesson, and so do all voiced consonants. */
const LESSON_OF_KIND = [0, 0, 1, 2, 3, 3, 3, 3] as const

const inRed = (letters: string) => `<span style="color:#d92d20">${letters}</span>`

/** Returns a paragraph for each spelling: "ee | sheep 绵羊". The app highlights the letters before the "|" in example words. */
const spellingParagraphs = ({ spellings }: Sound) =>
  spellings.map(({ letters, words }) => {
    const examples = words.map((word) => `${word.name.replace(letters, inRed)} ${senseOf(word)}`)
    return `<p><b>${inRed(letters)}</b> | ${examples.join('，')}</p>`
  })

/** Returns all symbols with the parent's scores. Videos and pictures need full addresses, which begin with `fileHost`. */
export const chartOf = ({ phonetics }: Parent, fileHost: string) =>
  sounds.map((sound): PhoneticItem => {
    const phonetic = `/${sound.symbol}/`
    const wordIds = examplesOf(sound).map(({ word }) => word.id)
    return {
      id: sound.id,
      phonetic,
      name: sound.symbol,
      phoneme: LESSON_OF_KIND[sound.kind]!,
      itemType: sound.kind,
      spellVideo: `${fileHost}/${soundVideoOf(sound, 'spell')}`,
      studyVideo: `${fileHost}/${soundVideoOf(sound, 'study')}`,
      audioPath: soundAudioOf(sound.symbol),
      studyInfo: sound.hints.map((hint, index) => `<p>${index + 1}. ${hint}</p>`).join(''),
      relationWord: spellingParagraphs(sound).join(''),
      imgUrl: `${fileHost}/${pictureOf(sound)}`,
      paraphrase: `${sound.memory}：${phonetic}`,
      wordIds: wordIds.join(','),
      score: phonetics.scores[sound.id] ?? null,
    }
  })

export const relatedWords = (wordIds = '') =>
  wordIds
    .split(',')
    .flatMap((id) => exampleWordById(Number(id)) ?? [])
    .map(({ id, name, british, american }): RelatedWord => ({
      wordId: id,
      name,
      phoneticBritish: british,
      phoneticAmerican: american,
      wordAudioVoList: ([1, 2] as const).map((type) => ({ type, url: audioOf(name, type) })),
    }))

const isScore = (score: unknown) => typeof score === 'number' && score >= 0 && score <= 100

/** Returns the sounds that were read, each with its last score. Refuses unknown sounds and impossible scores. */
function readingsOf({ phoneticDetailDTOS: rows }: PhoneticScores): Reading[] {
  const isValid = Array.isArray(rows) && rows.every((row) => soundById(row?.itemId) && (row.score == null || isScore(row.score)))
  if (!isValid) throw new Refusal('音标成绩不正确')
  const scores = new Map(rows.flatMap(({ itemId, score }) => (score == null ? [] : [[Number(itemId), score]])))
  return [...scores].map(([soundId, score]) => ({ soundId, score }))
}

/** Stores the scores of a lesson, finished or not. Grants no coins. */
export function saveScores({ phonetics }: Parent, sent: PhoneticScores) {
  const readings = readingsOf(sent)
  for (const { soundId, score } of readings) phonetics.scores[soundId] = score
  return readings
}

const MAX_COINS = { lesson: 5, day: 50 }
const REASON = '音标学习'

const coinsToday = ({ coinLog }: Parent) =>
  coinLog.filter(({ reason, time }) => reason === REASON && time.startsWith(today())).reduce((sum, { amount }) => sum + amount, 0)

/** Grants a coin for each sound that was read well, up to the limits. Returns how many were granted. */
function grantReadingCoins(parent: Parent, readings: Reading[]) {
  const deserved = readings.filter(({ score }) => score >= MIN_GOOD_SCORE).length
  return earnCoins(parent, Math.min(deserved, MAX_COINS.lesson, MAX_COINS.day - coinsToday(parent)), REASON)
}

/** Stores a finished lesson and returns its id. */
export function storeLesson(parent: Parent, sent: PhoneticScores & { useTime: number }) {
  const { phoneme, useTime } = sent
  if (!LESSON_OF_KIND.some((known) => known === phoneme) || !Number.isFinite(useTime) || useTime < 0) throw new Refusal('音标成绩不正确')
  const readings = saveScores(parent, sent)
  const id = unguessableId()
  parent.phonetics.lessons.push({ id, seconds: useTime, coins: grantReadingCoins(parent, readings), readings })
  addStudy(parent, { seconds: useTime })
  return id
}

export function lessonResult(userId?: string, lessonId?: string): PhoneticResult {
  const owner = parentWithId(userId)
  const lesson = owner?.phonetics.lessons.find(({ id }) => id === Number(lessonId))
  if (!owner || !lesson) throw new Refusal('学习记录不存在')
  const { readings } = lesson
  const rate = Math.round(readings.reduce((sum, { score }) => sum + score, 0) / (readings.length || 1))
  return {
    ...nameAndAvatarOf(owner),
    integralNumber: lesson.coins,
    star: Math.round(rate / 20),
    number: readings.length,
    rate,
    useTime: Math.max(minutesOf(lesson), 1),
    phoneticDetailVOS: readings.map(({ soundId, score }) => {
      const { symbol } = soundById(soundId)!
      return { hstId: soundId, phonetic: `/${symbol}/`, score, audioPath: soundAudioOf(symbol) }
    }),
  }
}
