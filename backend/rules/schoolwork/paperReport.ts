import type { KnowledgePointReport, PaperReport, PlanModule } from '@/api/papers'
import { pointsOf, type KnowledgePoint } from '../../content/schoolwork'
import { sum } from '../sum'
import { levelOf, MASTERED, masteryOf, rateOfOthers, tally } from './mastery'
import { answersIn, answersOn, isArts, pointsIn, Source, type Answer, type Work } from './work'

/** Up to this percent a point counts as not mastered. */
const FAILED = 60
const MOST_OTHER_MODULES = 3
const PaperKind = { MockTest: 4, WeakPoints: 11 }

/** The weaker the child and the harder the point, the longer each step. */
function planFor({ name, difficulty }: KnowledgePoint, answers: Answer[]): PlanModule {
  const minutes = difficulty + Math.ceil((100 - masteryOf(answers)) / 10)
  const type = tally(answers).wrong ? 0 : 1
  return { knowledgeName: name, jc: minutes, lt: minutes + 2, st: minutes + 4, cor: 5, type, lv: levelOf(answers) }
}

/** The minutes of the steps that the app shows for such a result: it leaves one out for a point that is nearly mastered. */
function minutesOf({ jc, lt, st, cor }: PlanModule, rate: number, isChinese: boolean) {
  if (rate >= MASTERED) return 0
  if (rate <= FAILED) return jc + lt + st + cor
  return (isChinese ? jc : st) + lt + cor
}

function pointReport(point: KnowledgePoint, paper: Work, earlier: Answer[]): KnowledgePointReport {
  const [before, now] = [answersOn(point, earlier), answersOn(point, paper.answers)]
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

export function reportOn({ paper, workBefore }: { paper: Work; workBefore: Work[] }): PaperReport {
  const { book } = paper.lesson.class
  const earlier = answersIn(workBefore)
  const { total, rate, seconds } = tally(paper.answers)
  const points = pointsIn(paper.answers)
  const reports = points.map((point) => pointReport(point, paper, earlier))
  const learntBefore = pointsIn(answersIn(workBefore.filter(({ lesson }) => lesson !== paper.lesson)))
  const old = points.filter((point) => learntBefore.includes(point)).length
  const mastered = reports.filter(({ correctRate }) => correctRate >= MASTERED).length
  const failed = reports.filter(({ correctRate }) => correctRate <= FAILED).length
  const weakOthers = pointsIn(earlier).filter((point) => !points.includes(point) && masteryOf(answersOn(point, earlier)) < MASTERED)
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
    studentKnowledgeBookVOList: weakOthers.slice(-MOST_OTHER_MODULES).map((point) => planFor(point, answersOn(point, earlier))),
    accuracyAnalysisVO: {
      ztRatePercent: rateOfOthers(paper.title!, 'country'),
      provinceRatePercent: rateOfOthers(paper.title!, 'province'),
      cityRatePercent: rateOfOthers(paper.title!, 'city'),
      selfRatePercent: rate,
    },
  }
}
