import type { WordGroup } from '../content'
import { addParentFields, type Parent } from '../state'
import { addStudy, markDone, timeOn, today } from './ledger'
import { groupProgress, progressIn } from './progress'
import { planReviews } from './reviews'
import { unguessableId } from './sharing'

/* What a finished level leaves behind. All of it happens on `day`, which is today but for histories that are made up. */

/** A finished level, vocabulary test or game, kept for its result page. */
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

export const DICTATION = { source: 1, type: 2 }

const touch = (parent: Parent, { bookId, id }: WordGroup) => void (progressIn(parent, bookId).lastGroupId = id)

/** What a level's result page shows, besides the words and the learner. */
export interface LevelResult {
  groupId: number
  useTime: number
  wordGroupCode: string
}

/** The three steps of a level are done; answers the id of its result. */
export function finishLevel(parent: Parent, group: WordGroup, useTime: number, day = today()) {
  groupProgress(parent, group).isFinish = true
  touch(parent, group)
  addStudy(parent, { seconds: useTime }, day)
  const detail: LevelResult = { groupId: group.id, useTime, wordGroupCode: `${group.uindex}-${group.rindex}` }
  const id = unguessableId()
  parent.results.push({ id, kind: 'level', time: timeOn(day), detail })
  return id
}

/** The first dictation of a level makes its words learned ones, which come back for review. */
export function finishDictation(parent: Parent, group: WordGroup, { star, seconds }: { star: number; seconds: number }, day = today()) {
  const progress = groupProgress(parent, group)
  const isNew = !progress.star
  progress.star = Math.max(progress.star, star)
  touch(parent, group)
  addStudy(parent, { seconds, newWords: isNew ? group.words.length : 0 }, day)
  markDone(parent, { bookId: group.bookId, businessId: group.id, ...DICTATION }, day)
  if (isNew) planReviews(parent, group, day)
}
