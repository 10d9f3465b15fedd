/*
 * Builds the report of one finished paper by comparing its answers with those of the exercises
 * before it. `paperReportOf` collects the knowledge points that the paper's answers touch and
 * turns each into a record through `pointReport`, which gets its study plan from `planFor` and its
 * study time from `minutesOf`. The counts of new, mastered and failed points are then taken from
 * these records. Weak points that the paper left out get a plan from the earlier answers alone.
 * Nothing is stored, so the same exercises give the same report.
 */
import type { KnowledgePointReport, PaperReport, PlanModule } from '@/api/papers'
import { pointsOf, type KnowledgePoint } from '../../content/schoolwork'
import { sum } from '../sum'
import { levelOf, MASTERED, masteryOf, rateOfOthers, tally } from './mastery'
import { answersIn, answersOn, isArts, pointsIn, Source, type Answer, type Exercise } from './exercises'

/** A knowledge point with at most this percentage of right answers counts as failed. */
const FAILED = 60
/**
 * Caps the weak points from earlier exercises that the report adds to the paper's own.
 */
const MAX_OTHER_POINTS = 3
const PaperKind = { MockTest: 4, WeakPoints: 11 }

/** Returns the minutes for each step of a study plan: more for a harder point, and for a child who knows it less. */
function planFor({ name, difficulty }: KnowledgePoint, answers: Answer[]): PlanModule {
  // Mastery counts missing answers as wrong below six. With difficulty 2 and four right answers
  // out of four, it is 66, so `minutes` is 2 + ceil(3.4) = 6, and the steps take 6, 8 and 10
  // minutes.
  const minutes = difficulty + Math.ceil((100 - masteryOf(answers)) / 10)
  // One wrong answer is enough for type 0.
  const type = tally(answers).wrong ? 0 : 1
  return { knowledgeName: name, jc: minutes, lt: minutes + 2, st: minutes + 4, cor: 5, type, lv: levelOf(answers) }
}

/**
 * Adds up the minutes of the steps that the app shows for a point. With a low `rate` of right answers it shows all four steps, with a
 * medium rate three, and with a high rate none.
 */
function minutesOf({ jc, lt, st, cor }: PlanModule, rate: number, isChinese: boolean) {
  // Both limits are inclusive: a rate of exactly 80 needs no study, and one of exactly 60 needs
  // all steps. With steps of 6, 8, 10 and 5 minutes, a low rate gives 29.
  if (rate >= MASTERED) return 0
  if (rate <= FAILED) return jc + lt + st + cor
  // An arts subject leaves out `st`, and any other leaves out `jc`. The same steps give 6 + 8 + 5
  // = 19 minutes in arts and 10 + 8 + 5 = 23 elsewhere.
  return (isChinese ? jc : st) + lt + cor
}

/**
 * The plan rests on all answers so far, but the rate that picks its steps is that of this paper
 * alone. Two right answers out of two on a new point therefore give a `correctRate` of 100 and no
 * study time, although `afterPoint` is only 33.
 */
function pointReport(point: KnowledgePoint, paper: Exercise, earlierAnswers: Answer[]): KnowledgePointReport {
  const [before, now] = [answersOn(point, earlierAnswers), answersOn(point, paper.answers)]
  const after = [...before, ...now]
  const plan = planFor(point, after)
  const { rate } = tally(now)
  return {
    ...plan,
    questionReportDTOList: now.map(({ question, isRight }) => ({ questionId: question.id, isTrue: Number(isRight) })),
    correctRate: rate,
    rateNum: tally(after).rate,
    beforePoint: masteryOf(before),
    afterPoint: masteryOf(after),
    difficultLevelRate: point.difficulty,
    studyTime: minutesOf(plan, rate, isArts(paper.lesson.class.book)),
  }
}

/**
 * The paper must be done. Its answers are empty before that, and the average difficulty would be
 * divided by a `total` of 0. `earlierExercises` must come from the same class and end just before
 * the paper.
 */
export function paperReportOf({ paper, earlierExercises }: { paper: Exercise; earlierExercises: Exercise[] }): PaperReport {
  const { book } = paper.lesson.class
  const earlierAnswers = answersIn(earlierExercises)
  const { total, rate, seconds } = tally(paper.answers)
  const points = pointsIn(paper.answers)
  const reports = points.map((point) => pointReport(point, paper, earlierAnswers))
  // Leaves out the other exercises of the paper's own lesson. Otherwise the quiz at the start of
  // the lesson would make its newly taught point count as old.
  const learntBefore = pointsIn(answersIn(earlierExercises.filter(({ lesson }) => lesson !== paper.lesson)))
  const old = points.filter((point) => learntBefore.includes(point)).length
  // Judges points by their rate on this paper, not by mastery. The two limits can't both apply to
  // a point, so what remains for `strongerKnowledge` are the rates between 60 and 80.
  const mastered = reports.filter(({ correctRate }) => correctRate >= MASTERED).length
  const failed = reports.filter(({ correctRate }) => correctRate <= FAILED).length
  // Points stand in the order in which they were first answered, so the slice below keeps those
  // that the child met last.
  const weakOthers = pointsIn(earlierAnswers).filter(
    (point) => !points.includes(point) && masteryOf(answersOn(point, earlierAnswers)) < MASTERED,
  )
  // `min` and `max` lie 30% and 70% of the way from the rate to 100: a rate of 50 gives 65 and 85.
  return {
    useTime: seconds,
    correctNumRate: rate,
    difficultLevel: (sum(paper.questions.map(({ point }) => point.difficulty)) / total).toFixed(1),
    subjectName: book.subjectName,
    questionCount: total,
    knowledgeCount: points.length,
    isChinese: isArts(book),
    source: paper.source === Source.WeakPoints ? PaperKind.WeakPoints : PaperKind.MockTest,
    min: Math.ceil(rate + (100 - rate) * 0.3),
    max: Math.ceil(rate + (100 - rate) * 0.7),
    homeworkKnowledgeStudyReportVO: {
      bookName: book.subjectName + book.editionName + book.gradeName,
      num: pointsOf(book).length,
      newHomeworkKnowledge: points.length - old,
      oldHomeworkKnowledge: old,
      trueKnowledge: mastered,
      falseKnowledge: failed,
      strongerKnowledge: points.length - mastered - failed,
    },
    knowledgeHomeworkVOList: reports,
    studentKnowledgeBookVOList: weakOthers.slice(-MAX_OTHER_POINTS).map((point) => planFor(point, answersOn(point, earlierAnswers))),
    accuracyAnalysisVO: {
      ztRatePercent: rateOfOthers(paper.title!, 'country'),
      provinceRatePercent: rateOfOthers(paper.title!, 'province'),
      cityRatePercent: rateOfOthers(paper.title!, 'city'),
      selfRatePercent: rate,
    },
  }
}
