import type {
  ChapterTime,
  KnowledgeStatus,
  LearnSituationReport,
  PlanCounts,
  PractisedPoint,
  StudyDays,
  WrongQuestionSummary,
} from '@/api/learningReport'
import { pointsOf, type KnowledgePoint } from '../../content/schoolwork'
import { sum } from '../sum'
import { levelOf, MASTERED, masteryOf, percent, rateOfOthers, tally } from './mastery'
import { byTime, monthOf, itemsInPeriod, type Period, type Scope } from './period'
import { answersIn, answersOn, pointsIn, Source, workOf, type Work } from './work'
import { wrongQuestionsIn } from './wrongQuestions'

/* The learning report of a school subject. Levels and mastery are those at the end of the period. */

function recordOf({ pupil, tutored, period }: Scope) {
  const set = workOf(pupil, tutored.classId)
  const ever = set.filter(({ isDone }) => isDone)
  const soFar = answersIn(ever.filter(({ day }) => day <= period.last))
  return {
    set,
    ever,
    inPeriod: itemsInPeriod(period, ever),
    /** The papers of the period's lessons, done or not. */
    papers: set.filter(({ title, lesson }) => title && itemsInPeriod(period, [lesson]).length),
    learnt: pointsIn(soFar),
    soFarOn: (point: KnowledgePoint) => answersOn(point, soFar),
  }
}

const from = (work: Work[], ...sources: Source[]) => work.filter(({ source }) => sources.includes(source))
const tallyOf = (work: Work[]) => tally(answersIn(work))
const daysOf = (work: Work[]) => [...new Set(work.map(({ day }) => day))]
const countsOf = (work: Work[]) => ({ totalC: tallyOf(work).total, rightC: tallyOf(work).right, accuracy: `${tallyOf(work).rate}%` })
const bySource = (count: (source: Source) => number) => Object.fromEntries(Object.values(Source).map((source) => [source, count(source)]))

export function planCountsOf(scope: Scope): PlanCounts {
  const { papers } = recordOf(scope)
  const finishNum = papers.filter(({ isDone }) => isDone).length
  return { finishNum, totalNum: papers.length, noNum: papers.length - finishNum }
}

export function studyDaysOf(scope: Scope): StudyDays {
  const { inPeriod } = recordOf(scope)
  return {
    knowledgeCount: pointsIn(answersIn(inPeriod)).length,
    studentLearningDuration: daysOf(inPeriod).map((dateTime) => ({ dateTime })),
  }
}

export function chapterTimesOf(scope: Scope): ChapterTime[] {
  const answers = answersIn(recordOf(scope).inPeriod)
  const chapters = new Set(pointsIn(answers).map(({ chapterName }) => chapterName))
  const secondsIn = (chapter: string) => tally(answers.filter(({ question }) => question.point.chapterName === chapter)).seconds
  return [...chapters].map((unitName) => ({ unitName, studyTime: secondsIn(unitName) }))
}

/** Every point of the book, those that were learnt first. */
export function knowledgeStatusOf(scope: Scope): KnowledgeStatus {
  const { learnt, soFarOn } = recordOf(scope)
  const points = [...new Set([...learnt, ...pointsOf(scope.tutored.book)])]
  const bookKnowledgeStatusList = points.map((point) => {
    const { right, wrong } = tally(soFarOn(point))
    return { knowledgeName: point.name, point: masteryOf(soFarOn(point)), correctNum: right, mistakeNum: wrong }
  })
  return { totalNum: points.length, bookKnowledgeStatusList }
}

export function wrongQuestionSummaryOf(scope: Scope): WrongQuestionSummary {
  const { pupil, tutored, period } = scope
  const { set, ever, inPeriod } = recordOf(scope)
  const wrong = wrongQuestionsIn(pupil, set)
  // They count where they went wrong, as in the overview, so that no time clears more than it had.
  const cleared = wrong.filter(({ isCleared }) => isCleared)
  const shareRight = (work: Work[]) => {
    const { right, total } = tallyOf(from(work, Source.Retry))
    return total && right / total
  }
  const countIn = (days: Period) => [itemsInPeriod(days, wrong).length, itemsInPeriod(days, cleared).length]
  const [monthWrongNum, monthClearNum] = countIn(monthOf(period))
  const [preMonthWrongNum, preMonthClearNum] = countIn(monthOf(period, 1))
  return {
    maps: byTime(period, (then) => ({ questionNum: wrong.filter(then).length, clearNum: cleared.filter(then).length })),
    hisWrongQuestionNum: wrong.length,
    hisCleanNum: cleared.length,
    errAccuracy: shareRight(ever),
    errAccuracyState: `${rateOfOthers(tutored.classId, 'retries')}%`,
    accuracy: shareRight(inPeriod),
    errTodayState: `${rateOfOthers(tutored.classId, 'retries', period.first)}%`,
    ...{ monthWrongNum, monthClearNum, preMonthWrongNum, preMonthClearNum },
  }
}

/** The quiz, or an arts book's challenge, comes before a point is taught; all else comes after. */
function practiceOn(point: KnowledgePoint, work: Work[]): Omit<PractisedPoint, 'lv'> {
  const all = tally(answersOn(point, answersIn(work)))
  const before = tally(answersOn(point, answersIn(from(work, Source.Quiz, Source.Challenge))))
  return {
    knowledgeId: point.id,
    knowledgeName: point.name,
    chapterId: point.chapterId,
    unitId: point.chapterId,
    correctNum: all.right - before.right,
    mistakeNum: all.wrong - before.wrong,
    beCorrectNum: before.right,
    beMistakeNum: before.wrong,
    allTimes: all.seconds,
  }
}

export function situationOf(scope: Scope): LearnSituationReport {
  const { pupil, tutored, period } = scope
  const { set, ever, inPeriod, papers, learnt, soFarOn } = recordOf(scope)
  const [now, always, own] = [tallyOf(inPeriod), tallyOf(ever), tallyOf(from(inPeriod, Source.Own))]
  const classwork = answersIn(from(inPeriod, Source.Classwork))
  const practised = pointsIn(answersIn(inPeriod)).map((point) => ({ ...practiceOn(point, inPeriod), lv: levelOf(soFarOn(point)) }))
  const masteries = learnt.map((point) => masteryOf(soFarOn(point)))
  const grasp = masteries.filter((mastery) => mastery >= MASTERED).length
  const levels = learnt.map((point) => levelOf(soFarOn(point)))
  const wrong = itemsInPeriod(period, wrongQuestionsIn(pupil, set))
  const waiting = wrong.filter(({ isCleared }) => !isCleared)
  const mistakeClean = wrong.length - waiting.length
  const finished = papers.filter(({ isDone }) => isDone).length
  return {
    knowledgeQuestionVO: {
      studyKnowledgeVOList: pointsIn(classwork).map((point) => {
        const { total, right, rate } = tally(answersOn(point, classwork))
        return { knowledgeName: point.name, lv: levelOf(soFarOn(point)), sumNumber: total, correctNumber: right, accuracy: `${rate}%` }
      }),
    },
    studyQuestionNumber: now.total,
    correctQuestionNumber: now.right,
    todayAccuracy: `${now.rate}%`,
    todayState: `${rateOfOthers(tutored.classId, period.first)}%`,
    number: always.total,
    correctNum: always.right,
    accuracy: `${always.rate}%`,
    accuracyState: `${rateOfOthers(tutored.classId)}%`,
    questionNumberBySource: {
      0: countsOf(from(inPeriod, Source.Quiz)),
      1: countsOf(from(inPeriod, Source.Homework)),
      2: countsOf(from(inPeriod, Source.Retry)),
      5: countsOf(from(inPeriod, Source.Challenge)),
    },
    questionNumberMap: {
      num: own.total,
      correct: own.right,
      mistake: wrong.length,
      mistakeClean,
      accuracy: `${percent(mistakeClean, wrong.length)}%`,
    },
    report: ever[0]?.day,
    studyNumber: daysOf(ever).length,
    studyTime: always.seconds,
    gradeMap: Object.fromEntries([0, 1, 2, 3, 4, 5].map((level) => [level, levels.filter((reached) => reached === level).length])),
    average: learnt.length && sum(masteries) / learnt.length,
    homeWorkNumberMap: { a1: papers.length - finished, a2: finished, a3: 0 },
    knowList: { grasp, notNum: learnt.length - grasp },
    studentKnowledgeDaysVOList: practised,
    knowListVos: practised.map(({ knowledgeName, allTimes = 0 }) => ({ knowledgeName, allTimes })),
    maps: byTime(period, (then) => {
      const { right, wrong } = tallyOf(inPeriod.filter(then))
      return { a1: wrong, a2: right, a4: 0 }
    }),
    source: bySource((source) => tallyOf(from(inPeriod, source)).total),
    mistakesMap: bySource((source) => waiting.filter((question) => question.source === source).length),
  }
}
