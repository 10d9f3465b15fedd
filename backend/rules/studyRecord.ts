import dayjs from 'dayjs'
import type { Achievement, Period } from '@/api/studyCentre'
import { Refusal } from '../refusal'
import { parentWithId, type Parent } from '../state'
import { userIdOf } from './account'
import { addDays, minutesOf, studyDays, studyOn, totalOf } from './ledger'
import { isTeamMember } from './team/referrals'

const LONGEST_PERIOD = 366

/** Whose figures a parent asks for: their own, or those of a member of their team. */
export function learnerFor(parent: Parent, id: unknown) {
  if (!id || [parent.id, userIdOf(parent)].includes(Number(id))) return parent
  if (!isTeamMember(parent, id)) throw new Refusal('该用户不是您的团队成员')
  return parentWithId(id)!
}

export function achievementOf(learner: Parent): Achievement {
  const days = studyDays(learner)
  const levels = Object.values(learner.books).flatMap(({ groups }) => Object.values(groups))
  return {
    studyDate: days.length,
    // Rounded day by day, as the charts show them.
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
  const length = dayjs(endDate || null).diff(startDate || null, 'day') + 1
  if (!(length > 0 && length <= LONGEST_PERIOD)) throw new Refusal('日期范围不正确')
  return Array.from({ length }, (_, index) => addDays(startDate, index))
}
