import type { DictationConfig, DictationResult, DictationSubmit, DictationWord } from '@/api/dictation'
import { isSpelled } from '@/shared/study/spelled'
import { books, longBook, wordById, type Word } from '../content'
import { pictureOf } from '../media/pictures/content'
import { audioOf, meaningAudioOf } from '../media/speech'
import { Refusal } from '../refusal'
import { addParentFields, type Parent } from '../state'
import { addStudy, earnCoins, nameAndAvatarOf, timeOn, today } from './ledger'
import { unguessableId } from './sharing'
import { listedWord, wordsOfUnit } from './units'

/* The dictation assistant: its settings, results and coins. */

interface Dictations {
  dictationConfig: DictationConfig
  /** The words that have already brought a coin on `day`. Each brings at most one a day. */
  dictationPaid: { day: string; wordIds: number[] }
}

declare module '../state' {
  interface Parent extends Dictations {}
}

addParentFields<Dictations>(() => ({
  dictationConfig: { playMode: 1, playOrder: 1, playInterval: 5, playTimes: 1 },
  dictationPaid: { day: '', wordIds: [] },
}))

/** A finished dictation, stored as the `detail` of a `StudyResult`. */
export interface StoredDictation extends Pick<DictationResult, 'businessType' | 'type' | 'useTime' | 'integralNumber'> {
  answers: { wordId: number; userAnswer: string; isTrue: number }[]
}

/** The `businessType` of a dictation whose words were typed in the app, not written on paper. */
const ONLINE = 2
const ALLOWED_VALUES: Record<keyof DictationConfig, number[]> = {
  playMode: [1, 2, 3],
  playOrder: [1, 2],
  playInterval: [5, 10, 15],
  playTimes: [1, 2, 3],
}

const toList = <Item>(list: Item[] | undefined) => (Array.isArray(list) ? list : [])

export function changeConfig(parent: Parent, config: DictationConfig) {
  const names = Object.keys(ALLOWED_VALUES) as (keyof DictationConfig)[]
  if (!names.every((name) => ALLOWED_VALUES[name].includes(config[name]))) throw new Refusal('没有这项设置')
  for (const name of names) parent.dictationConfig[name] = config[name]
}

const toDictationWord = (word: Word, bookId: number): DictationWord => ({
  wordId: word.id,
  wordName: word.name,
  paraphrase: word.paraphrase,
  wordAudioVoList: ([1, 2] as const).map((type) => ({ type, url: audioOf(word.name, type) })),
  chineseAudioUrl: meaningAudioOf(word.paraphrase),
  imageUrl: pictureOf(word),
  bookId,
})

export function wordsToDictate(chosen: { unitId: unknown; wordIds: unknown[] }[]) {
  const units = [...books, longBook].flatMap((book) => book.units)
  return toList(chosen).flatMap((entry) => {
    const unit = units.find(({ id }) => id === Number(entry?.unitId))
    if (!unit) throw new Refusal('没有找到这个单元')
    const wordIds = toList(entry.wordIds).map(Number)
    return wordsOfUnit(unit).flatMap((word) => (wordIds.includes(word.id) ? toDictationWord(word, unit.bookId) : []))
  })
}

const wordsPaidToday = ({ dictationPaid }: Parent) => (dictationPaid.day === today() ? dictationPaid.wordIds : [])

/** Returns the words that can still bring a coin today. */
export const unpaidWords = (parent: Parent, wordIds: number[]) =>
  [...new Set(wordIds)].filter((id) => wordById(id) && !wordsPaidToday(parent).includes(id))

/** Checks the typed answers, and adds a wrong one for each word without an answer. */
function markAnswers(wordIds: number[], typed: DictationSubmit['wordDictationAnswerDTOS']): StoredDictation['answers'] {
  const unanswered = [...wordIds]
  const answered = typed.flatMap((answer) => {
    const index = unanswered.indexOf(Number(answer?.wordId))
    if (index < 0) return []
    const [wordId] = unanswered.splice(index, 1) as [number]
    const userAnswer = String(answer.userAnswer ?? '')
    return { wordId, userAnswer, isTrue: Number(isSpelled(userAnswer, wordById(wordId)!.name)) }
  })
  return [...answered, ...unanswered.map((wordId) => ({ wordId, userAnswer: '', isTrue: 0 }))]
}

/**
 * Stores a dictation and returns its id. Typed words bring coins if they are right; words on paper always do, as the server can't
 * check them.
 */
export function storeDictation(parent: Parent, submit: DictationSubmit) {
  const wordIds = toList(submit.wordIds).map(Number)
  if (!wordIds.length || !wordIds.every(wordById)) throw new Refusal('没有找到这些单词')
  const isOnline = submit.businessType === ONLINE
  const answers = markAnswers(wordIds, isOnline ? toList(submit.wordDictationAnswerDTOS) : [])
  const useTime = Math.max(Math.floor(Number(submit.useTime)) || 0, 0)
  const deservingIds = answers.filter(({ isTrue }) => isTrue || !isOnline).map(({ wordId }) => wordId)
  const earningIds = unpaidWords(parent, deservingIds)
  parent.dictationPaid = { day: today(), wordIds: [...wordsPaidToday(parent), ...earningIds] }
  const coins = earnCoins(parent, earningIds.length, '单词听写助手')
  addStudy(parent, { seconds: useTime })
  const detail: StoredDictation = {
    businessType: isOnline ? ONLINE : 0,
    type: submit.type === 2 ? 2 : 1,
    useTime,
    integralNumber: coins,
    answers,
  }
  const id = unguessableId()
  parent.results.push({ id, kind: 'dictation', time: timeOn(), detail })
  return id
}

export function dictationResult(parent: Parent, { answers, ...figures }: StoredDictation): DictationResult {
  const trueNumber = answers.filter(({ isTrue }) => isTrue).length
  return {
    ...nameAndAvatarOf(parent),
    ...figures,
    number: answers.length,
    trueNumber,
    rate: Math.round((trueNumber / answers.length) * 100),
    wordDetailVOList: answers.map((answer) => ({ ...listedWord(wordById(answer.wordId)!), ...answer })),
  }
}
