import type { ExperienceWordStudyDTO, TrialUnitWords, TrialWord } from '@/api/experience'
import { shuffle } from '@/shared/study/shuffle'
import type { Unit, Word } from '../../content'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { addStudy, today } from '../ledger'
import { wordRecord } from '../lesson'
import { bookOf } from '../progress'
import { listedUnit, wordsOfUnit } from '../units'

/* A child's progress in the trial lesson. Each group of words is studied on cards first, then asked in a quiz. */

/** Where the child has stopped in a unit. */
interface Place extends Pick<TrialUnitWords, 'studyType' | 'gindex'> {
  /** Ids of the group's words that are finished in this step (`studyType`). */
  finished: number[]
  useTime: number
}

interface TrialStudy {
  /** The places in unfinished units, by unit id. */
  trialPlaces: Record<number, Place>
  /** Ids of finished units. */
  trialLearned: number[]
}

declare module '../../state' {
  interface Parent extends TrialStudy {}
}

addParentFields<TrialStudy>(() => ({ trialPlaces: {}, trialLearned: [] }))

const LEARN = 1
const QUIZ = 2

export const trialBook = () => bookOf(600)

export const toSeconds = (sent: unknown) => Math.max(Math.floor(Number(sent)) || 0, 0)

export function trialUnitOf(id: unknown) {
  const unit = trialBook().units.find((unit) => unit.id === Number(id))
  if (!unit) throw new Refusal('没有找到这个单元')
  return unit
}

export const trialUnits = (parent: Parent) => trialBook().units.map((unit) => listedUnit(unit, parent.trialLearned.includes(unit.id)))

/** Returns a word, with other meanings from its unit to choose from. */
export function trialWord(word: Word, unit: Unit, isFinish = false): TrialWord {
  const taught = wordRecord(word, shuffle(wordsOfUnit(unit)))
  return {
    wordId: word.id,
    wordName: word.name,
    isFinish: Number(isFinish),
    vowelIndex: taught.vowelIndex,
    phoneticBritish: taught.phoneticBritish,
    phoneticAmerican: taught.phoneticAmerican,
    wordAudioVoList: taught.wordAudioVoList,
    wordPictureVoList: taught.wordPictureVoList,
    wordParaphraseVoList: taught.wordParaphraseVoList,
    paraphraseVoList: taught.paraphraseVoList,
  }
}

/**
 * Returns a unit's words and where the child left off. Words that are finished in this step come first, and `rindex` is the position of the
 * first unfinished one, where the app goes on.
 *
 * `isFinish` marks only words that the quiz has asked. If the child has confirmed "cat" on its card, "cat" comes first, but isn't marked: the
 * app reports marked words as finished when it is closed, by then perhaps in the quiz, which has still to ask "cat".
 */
export function resumeTrialUnit(parent: Parent, unit: Unit): TrialUnitWords {
  const { finished, ...place } = (parent.trialPlaces[unit.id] ??= { studyType: LEARN, gindex: 1, finished: [], useTime: 0 })
  const wordGroupVOS = unit.groups.map(({ words }, index) => {
    const isFinished = ({ id }: Word) => index + 1 === place.gindex && finished.includes(id)
    const inOrder = [...words.filter(isFinished), ...words.filter((word) => !isFinished(word))]
    return { wordTestVOList: inOrder.map((word) => trialWord(word, unit, place.studyType === QUIZ && isFinished(word))) }
  })
  return { ...place, rindex: finished.length + 1, wordGroupVOS }
}

/**
 * Returns the beginning of the next step if all words of this one are finished. In the unit's last step one word is made unfinished,
 * as the app needs an answer to finish the unit.
 */
function skipFinishedStep(place: Place, { groups }: Unit): Place {
  if (place.finished.length < groups[place.gindex - 1]!.words.length) return place
  if (place.studyType === LEARN) return { ...place, studyType: QUIZ, finished: [] }
  if (place.gindex < groups.length) return { ...place, studyType: LEARN, gindex: place.gindex + 1, finished: [] }
  return { ...place, finished: place.finished.slice(0, -1) }
}

/**
 * Stores where the child has left a unit. The app also sends this if the words have not loaded or the unit is finished: then nothing
 * changes.
 */
export function savePlace(parent: Parent, entries: ExperienceWordStudyDTO[]) {
  const first = Array.isArray(entries) ? entries[0] : undefined
  if (!first) return
  const unit = trialUnitOf(first.unitId)
  const before = parent.trialPlaces[unit.id]
  if (!before) return
  const [gindex, studyType] = [Number(first.gindex), Number(first.studyType)]
  const group = unit.groups[gindex - 1]
  if (!group || ![LEARN, QUIZ].includes(studyType)) throw new Refusal('没有这个学习进度')

  const finishedBefore = before.gindex === gindex && before.studyType === studyType ? before.finished : []
  const isFinished = (id: number) => finishedBefore.includes(id) || entries.some((entry) => entry?.wordId === id && entry.isFinish === 1)
  const finished = group.words.map(({ id }) => id).filter(isFinished)
  parent.trialPlaces[unit.id] = skipFinishedStep({ studyType, gindex, finished, useTime: toSeconds(first.useTime) }, unit)
}

/** Marks a unit as finished. Opened again, it starts from the beginning. */
export function finishTrialUnit(parent: Parent, { id }: Unit, useTime: number, day = today()) {
  addStudy(parent, { seconds: useTime }, day)
  delete parent.trialPlaces[id]
  if (!parent.trialLearned.includes(id)) parent.trialLearned.push(id)
}
