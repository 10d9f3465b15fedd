/*
 * Decides whose study figures a parent may see, sums up those figures, and expands a requested
 * period into its days. `findLearner` holds the access check; `achievementOf` reads whatever
 * parent it is given.
 */
import dayjs from 'dayjs'
import type { Achievement, Period } from '@/api/studyCentre'
import { Refusal } from '../refusal'
import { parentWithId, type Parent } from '../state'
import { userIdOf } from './account'
import { addDays, minutesOf, studyDays, studyOn, totalOf } from './ledger'
import { isTeamMember } from './team/referrals'

const MAX_PERIOD_DAYS = 366

/** Returns the parent whose study figures were asked for. Only the signed-in parent and members of their team are allowed. */
export function findLearner(parent: Parent, id: unknown) {
  // Without an id, parents see their own figures. Their own record matches under either of two
  // numbers, `id` or `userIdOf`.
  if (!id || [parent.id, userIdOf(parent)].includes(Number(id))) return parent
  if (!isTeamMember(parent, id)) throw new Refusal('该用户不是您的团队成员')
  return parentWithId(id)!
}

/**
 * A level that is both finished and dictated counts once in `wordStage`, and again in
 * `wordDictation`.
 */
export function achievementOf(learner: Parent): Achievement {
  const days = studyDays(learner)
  const levels = Object.values(learner.books).flatMap(({ groups }) => Object.values(groups))
  return {
    studyDate: days.length,
    // Rounded day by day, so that the sum agrees with the charts.
    useTime: days.reduce((sum, day) => sum + minutesOf(studyOn(learner, day)), 0),
    studyWord: totalOf(learner, 'newWords'),
    studySync: totalOf(learner, 'sentences'),
    wordReview: totalOf(learner, 'reviews'),
    wordStage: levels.filter(({ isFinish, star }) => isFinish || star).length,
    syncStage: Object.keys(learner.sentenceStudy.stars).length,
    aiStage: totalOf(learner, 'readings'),
    wordDictation: levels.filter(({ star }) => star).length + learner.results.filter(({ kind }) => kind === 'dictation').length,
  }
}

export function daysOf({ startDate, endDate }: Period) {
  // Both ends count, so 1 to 3 March gives 2 + 1 = 3. An empty date becomes null because dayjs
  // reads undefined as now, but null as invalid, which makes the length NaN.
  const length = dayjs(endDate || null).diff(startDate || null, 'day') + 1
  // Written as a negation so that NaN, which fails every comparison, is refused too.
  if (!(length > 0 && length <= MAX_PERIOD_DAYS)) throw new Refusal('日期范围不正确')
  return Array.from({ length }, (_, index) => addDays(startDate, index))
}
