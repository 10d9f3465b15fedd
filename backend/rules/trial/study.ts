import type { ExperienceWordStudyDTO, TrialUnitWords, TrialWord } from '@/api/experience'
import { shuffle } from '@/shared/study/shuffle'
import type { Unit, Word } from '../../content'
import { Refusal } from '../../refusal'
import { addParentFields, type Parent } from '../../state'
import { addStudy, today } from '../ledger'
import { wordRecord } from '../lesson'
import { bookOf } from '../progress'
import { listedUnit, wordsOfUnit } from '../units'

/* Where a child stands in the units of the trial lesson. */

interface Place extends Pick<TrialUnitWords, 'studyType' | 'gindex'> {
  /** The words of the group that are done in this study type. */
  finished: number[]
  useTime: number
}

interface TrialStudy {
  /** Units that are under way. */
  trialPlaces: Record<number, Place>
  trialLearned: number[]
}

declare module '../../state' {
  interface Parent extends TrialStudy {}
}

addParentFields<TrialStudy>(() => ({ trialPlaces: {}, trialLearned: [] }))

const LEARN = 1
const QUIZ = 2

export const trialBook = () => bookOf(600)

export const secondsOf = (sent: unknown) => Math.max(Math.floor(Number(sent)) || 0, 0)

export function trialUnitOf(id: unknown) {
  const unit = trialBook().units.find((unit) => unit.id === Number(id))
  if (!unit) throw new Refusal('没有找到这个单元')
  return unit
}

export const trialUnits = (parent: Parent) => trialBook().units.map((unit) => listedUnit(unit, parent.trialLearned.includes(unit.id)))

/** A word whose wrong meanings are those of its unit. */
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

/** The app skips words by their count, so the finished ones come first. */
export function resumeTrialUnit(parent: Parent, unit: Unit): TrialUnitWords {
  const { finished, ...place } = (parent.trialPlaces[unit.id] ??= { studyType: LEARN, gindex: 1, finished: [], useTime: 0 })
  const wordGroupVOS = unit.groups.map(({ words }, index) => ({
    wordTestVOList: words
      .map((word) => trialWord(word, unit, index + 1 === place.gindex && finished.includes(word.id)))
      .sort((one, other) => other.isFinish - one.isFinish),
  }))
  return { ...place, rindex: finished.length + 1, wordGroupVOS }
}

/** A step without a word left is followed by the next; the last one keeps a word, whose answer finishes the unit. */
function withWordLeft(place: Place, { groups }: Unit): Place {
  if (place.finished.length < groups[place.gindex - 1]!.words.length) return place
  if (place.studyType === LEARN) return { ...place, studyType: QUIZ, finished: [] }
  if (place.gindex < groups.length) return { ...place, studyType: LEARN, gindex: place.gindex + 1, finished: [] }
  return { ...place, finished: place.finished.slice(0, -1) }
}

/** The app saves whenever the lesson is left: also before any word has come, and after the unit was finished. */
export function savePlace(parent: Parent, entries: ExperienceWordStudyDTO[]) {
  const first = Array.isArray(entries) ? entries[0] : undefined
  if (!first) return
  const unit = trialUnitOf(first.unitId)
  const before = parent.trialPlaces[unit.id]
  if (!before) return
  const [gindex, studyType] = [Number(first.gindex), Number(first.studyType)]
  const group = unit.groups[gindex - 1]
  if (!group || ![LEARN, QUIZ].includes(studyType)) throw new Refusal('没有这个学习进度')

  // Words that were served as finished on the card come back so from the quiz, asked or not.
  const carried = before.gindex === gindex && before.studyType !== studyType ? before.finished : []
  const isFinished = (id: number) => !carried.includes(id) && entries.some((entry) => entry?.wordId === id && entry.isFinish === 1)
  const finished = group.words.map(({ id }) => id).filter(isFinished)
  parent.trialPlaces[unit.id] = withWordLeft({ studyType, gindex, finished, useTime: secondsOf(first.useTime) }, unit)
}

/** The unit is learned; whoever opens it again begins anew. */
export function finishTrialUnit(parent: Parent, { id }: Unit, useTime: number, day = today()) {
  addStudy(parent, { seconds: useTime }, day)
  delete parent.trialPlaces[id]
  if (!parent.trialLearned.includes(id)) parent.trialLearned.push(id)
}
