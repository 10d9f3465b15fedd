import type { WordGroup } from '../content'
import { addParentFields, type Parent } from '../state'
import { addStudy, markDone, timeOn, today } from './ledger'
import { groupProgress, progressIn } from './progress'
import { planReviews } from './reviews'
import { unguessableId } from './sharing'

/* Records of finished levels. Only demo data passes another `day` than today. */

/** A finished level or dictation, stored for its result page. */
interface StudyResult {
  id: number
  kind: string
  time: string
  detail: unknown
}

interface Results {
  results: StudyResult[]
}

declare module '../state' {
  interface Parent extends Results {}
}

addParentFields<Results>(() => ({ results: [] }))

/** The numbers under which `markDone` stores a level's dictation. */
export const DICTATION = { source: 1, type: 2 }

const setLastLevel = (parent: Parent, { bookId, id }: WordGroup) => void (progressIn(parent, bookId).lastGroupId = id)

/** A finished level, stored as the `detail` of a `StudyResult`. */
export interface LevelResult {
  groupId: number
  useTime: number
  wordGroupCode: string
}

/** Stores a level whose three study steps are done. Returns the id of its result. */
export function finishLevel(parent: Parent, group: WordGroup, useTime: number, day = today()) {
  groupProgress(parent, group).isFinish = true
  setLastLevel(parent, group)
  addStudy(parent, { seconds: useTime }, day)
  const detail: LevelResult = { groupId: group.id, useTime, wordGroupCode: `${group.uindex}-${group.rindex}` }
  const id = unguessableId()
  parent.results.push({ id, kind: 'level', time: timeOn(day), detail })
  return id
}

/** Stores a level's dictation. The first one counts the words as learned, and plans their reviews. */
export function finishDictation(parent: Parent, group: WordGroup, { star, seconds }: { star: number; seconds: number }, day = today()) {
  const progress = groupProgress(parent, group)
  const isNew = !progress.star
  progress.star = Math.max(progress.star, star)
  setLastLevel(parent, group)
  addStudy(parent, { seconds, newWords: isNew ? group.words.length : 0 }, day)
  markDone(parent, { bookId: group.bookId, businessId: group.id, ...DICTATION }, day)
  if (isNew) planReviews(parent, group, day)
}
