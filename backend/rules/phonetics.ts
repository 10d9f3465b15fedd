import type { PhoneticItem, PhoneticResult, PhoneticScores, RelatedWord } from '@/api/phonetic'
import { senseOf } from '../content'
import { examplesOf, exampleWordById, soundById, sounds, type Sound } from '../content/sounds'
import { pictureOf } from '../media/pictures/content'
import { audioOf, soundAudioOf } from '../media/speech'
import { soundVideoOf } from '../media/video/sounds'
import { Refusal } from '../refusal'
import { addParentFields, parentWithId, type Parent } from '../state'
import { addStudy, earnCoins, learnerOf, minutesOf, today } from './ledger'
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

const WELL_READ = 90
/** The lesson of each kind of sound: long and short vowels share one, and so do all voiced consonants. */
const LESSON_OF_KIND = [0, 0, 1, 2, 3, 3, 3, 3] as const

const red = (letters: string) => `<span style="color:#d92d20">${letters}</span>`

/** The app finds the letters to mark before the "|" of each paragraph. */
const spellingsOf = ({ spellings }: Sound) =>
  spellings.map(({ letters, words }) => {
    const examples = words.map((word) => `${word.name.replace(letters, red)} ${senseOf(word)}`)
    return `<p><b>${red(letters)}</b> | ${examples.join('，')}</p>`
  })

/** All symbols with the parent's scores. The app takes videos and pictures as full addresses: `files` is their host. */
export const chartOf = ({ phonetics }: Parent, files: string) =>
  sounds.map((sound): PhoneticItem => {
    const phonetic = `/${sound.symbol}/`
    const wordIds = examplesOf(sound).map(({ word }) => word.id)
    return {
      id: sound.id,
      phonetic,
      name: sound.symbol,
      phoneme: LESSON_OF_KIND[sound.kind]!,
      itemType: sound.kind,
      spellVideo: `${files}/${soundVideoOf(sound, 'spell')}`,
      studyVideo: `${files}/${soundVideoOf(sound, 'study')}`,
      audioPath: soundAudioOf(sound.symbol),
      studyInfo: sound.hints.map((hint, index) => `<p>${index + 1}. ${hint}</p>`).join(''),
      relationWord: spellingsOf(sound).join(''),
      imgUrl: `${files}/${pictureOf(sound)}`,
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

/** The sounds that were read, each once. */
function readingsOf({ phoneticDetailDTOS: rows }: PhoneticScores): Reading[] {
  const isSound = Array.isArray(rows) && rows.every((row) => soundById(row?.itemId) && (row.score == null || isScore(row.score)))
  if (!isSound) throw new Refusal('音标成绩不正确')
  const scores = new Map(rows.flatMap(({ itemId, score }) => (score == null ? [] : [[Number(itemId), score]])))
  return [...scores].map(([soundId, score]) => ({ soundId, score }))
}

/** Keeps the scores alone, however often they come. */
export function keepScores({ phonetics }: Parent, sent: PhoneticScores) {
  const readings = readingsOf(sent)
  for (const { soundId, score } of readings) phonetics.scores[soundId] = score
  return readings
}

const MOST_COINS = { lesson: 5, day: 50 }
const REASON = '音标学习'

const coinsToday = ({ coinLog }: Parent) =>
  coinLog.filter(({ reason, time }) => reason === REASON && time.startsWith(today())).reduce((sum, { amount }) => sum + amount, 0)

/** A coin for each sound that was read well. Tells how many were granted. */
function reward(parent: Parent, readings: Reading[]) {
  const deserved = readings.filter(({ score }) => score >= WELL_READ).length
  return earnCoins(parent, Math.min(deserved, MOST_COINS.lesson, MOST_COINS.day - coinsToday(parent)), REASON)
}

/** Stores a lesson and answers its id. */
export function storeLesson(parent: Parent, sent: PhoneticScores & { useTime: number }) {
  const { phoneme, useTime } = sent
  if (!LESSON_OF_KIND.some((known) => known === phoneme) || !Number.isFinite(useTime) || useTime < 0) throw new Refusal('音标成绩不正确')
  const readings = keepScores(parent, sent)
  const id = unguessableId()
  parent.phonetics.lessons.push({ id, seconds: useTime, coins: reward(parent, readings), readings })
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
    ...learnerOf(owner),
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
