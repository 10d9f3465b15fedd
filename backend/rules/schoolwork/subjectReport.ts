/*
 * Works out the figures of a subject's learning report from the exercises of one class.
 * `exerciseDataOf` fetches the exercises once for each report and cuts them into overlapping sets:
 * all, done, done in the period, and papers of the period's lessons. The exported functions each
 * take a `Scope`, pick the sets they need and count them with `tally`. Wrong questions come from
 * `wrongQuestionsIn`, which gets the uncut list.
 */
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
import { levelOf, MASTERED, masteryOf, percentOf, rateOfOthers, tally } from './mastery'
import { countByTime, itemsInPeriod, monthOf, type Period, type Scope } from './period'
import { answersIn, answersOn, exercisesOf, pointsIn, Source, type Exercise } from './exercises'
import { wrongQuestionsIn } from './wrongQuestions'

/* The learning report of a school subject. Levels and mastery are those at the end of the period. */

function exerciseDataOf({ pupil, courseClass, period }: Scope) {
  // Includes exercises that are not done yet. Their answers are empty, so they add nothing to a
  // tally.
  const all = exercisesOf(pupil, courseClass.classId)
  const done = all.filter(({ isDone }) => isDone)
  /** Until the end of the period. */
  const answersSoFar = answersIn(done.filter(({ day }) => day <= period.last))
  // `doneInPeriod` goes by the day of the exercise, but `papers` by the day of the lesson. For a
  // lesson on the 1st, the paper on weak points is dated the 7th: a report on the 1st lists it
  // among the papers, but counts its answers only in a period that includes the 7th.
  return {
    all,
    done,
    doneInPeriod: itemsInPeriod(period, done),
    /** The papers of the period's lessons, done or not. */
    papers: all.filter(({ title, lesson }) => title && itemsInPeriod(period, [lesson]).length),
    learnt: pointsIn(answersSoFar),
    // Empty for a point that the child has not met by the end of the period, which gives it a
    // mastery of 0 and a level of null.
    answersSoFarOn: (point: KnowledgePoint) => answersOn(point, answersSoFar),
  }
}

const ofSource = (exercises: Exercise[], ...sources: Source[]) => exercises.filter(({ source }) => sources.includes(source))
const tallyOf = (exercises: Exercise[]) => tally(answersIn(exercises))
/**
 * Several exercises on one day count as one day.
 */
const daysOf = (exercises: Exercise[]) => [...new Set(exercises.map(({ day }) => day))]
const countsOf = (exercises: Exercise[]) => ({
  totalC: tallyOf(exercises).total,
  rightC: tallyOf(exercises).right,
  accuracy: `${tallyOf(exercises).rate}%`,
})
/**
 * Gives every source a key, with 0 where there is nothing to count.
 */
const countBySource = (count: (source: Source) => number) =>
  Object.fromEntries(Object.values(Source).map((source) => [source, count(source)]))

export function planCountsOf(scope: Scope): PlanCounts {
  const { papers } = exerciseDataOf(scope)
  // A paper dated some days after its lesson stays in `noNum` until its own day is over, even if
  // the lesson is long finished.
  const finishNum = papers.filter(({ isDone }) => isDone).length
  return { finishNum, totalNum: papers.length, noNum: papers.length - finishNum }
}

export function studyDaysOf(scope: Scope): StudyDays {
  const { doneInPeriod } = exerciseDataOf(scope)
  return {
    knowledgeCount: pointsIn(answersIn(doneInPeriod)).length,
    studentLearningDuration: daysOf(doneInPeriod).map((dateTime) => ({ dateTime })),
  }
}

export function chapterTimesOf(scope: Scope): ChapterTime[] {
  const answers = answersIn(exerciseDataOf(scope).doneInPeriod)
  const chapters = new Set(pointsIn(answers).map(({ chapterName }) => chapterName))
  // Adds up the seconds of single answers, so a quiz that mixes chapters is split between them.
  const secondsIn = (chapter: string) => tally(answers.filter(({ question }) => question.point.chapterName === chapter)).seconds
  return [...chapters].map((unitName) => ({ unitName, studyTime: secondsIn(unitName) }))
}

/** Returns all knowledge points of the book. Those that the child has learnt come first. */
export function knowledgeStatusOf(scope: Scope): KnowledgeStatus {
  const { learnt, answersSoFarOn } = exerciseDataOf(scope)
  // A set keeps the first place of each entry, so putting `learnt` in front moves those points up
  // without listing them twice. Points are compared as objects.
  const points = [...new Set([...learnt, ...pointsOf(scope.courseClass.book)])]
  const bookKnowledgeStatusList = points.map((point) => {
    const { right, wrong } = tally(answersSoFarOn(point))
    return { knowledgeName: point.name, point: masteryOf(answersSoFarOn(point)), correctNum: right, mistakeNum: wrong }
  })
  return { totalNum: points.length, bookKnowledgeStatusList }
}

export function wrongQuestionSummaryOf(scope: Scope): WrongQuestionSummary {
  const { pupil, courseClass, period } = scope
  const { all, done, doneInPeriod } = exerciseDataOf(scope)
  // Not limited to the period, so the totals `hisWrongQuestionNum` and `hisCleanNum` also take in
  // what came after it.
  const wrong = wrongQuestionsIn(pupil, all)
  // A cleared question counts at the time of the wrong answer, so that no period has more cleared questions than wrong ones.
  const cleared = wrong.filter(({ isCleared }) => isCleared)
  // Returns a fraction, not a percentage: three right retries out of four give 0.75. Without any
  // retries it returns 0 instead of dividing by zero.
  const shareRight = (exercises: Exercise[]) => {
    const { right, total } = tallyOf(ofSource(exercises, Source.Retry))
    return total && right / total
  }
  const countIn = (days: Period) => [itemsInPeriod(days, wrong).length, itemsInPeriod(days, cleared).length]
  // Whole calendar months, chosen by the first day of the period. For 30 March to 5 April, these
  // are March and, below, February.
  const [monthWrongNum, monthClearNum] = countIn(monthOf(period))
  const [preMonthWrongNum, preMonthClearNum] = countIn(monthOf(period, 1))
  return {
    maps: countByTime(period, (happenedThen) => ({
      questionNum: wrong.filter(happenedThen).length,
      clearNum: cleared.filter(happenedThen).length,
    })),
    hisWrongQuestionNum: wrong.length,
    hisCleanNum: cleared.length,
    errAccuracy: shareRight(done),
    errAccuracyState: `${rateOfOthers(courseClass.classId, 'retries')}%`,
    accuracy: shareRight(doneInPeriod),
    errTodayState: `${rateOfOthers(courseClass.classId, 'retries', period.first)}%`,
    ...{ monthWrongNum, monthClearNum, preMonthWrongNum, preMonthClearNum },
  }
}

/** Counts the answers before a point was taught, in the quiz or an arts subject's challenge, and those after it. */
function practiceCountsOf(point: KnowledgePoint, exercises: Exercise[]): Omit<PractisedPoint, 'lv'> {
  // Holds the early answers too, which is why they are subtracted below. With six right answers,
  // one of them in the quiz, `correctNum` is 5 and `beCorrectNum` is 1. The seconds are not split.
  const all = tally(answersOn(point, answersIn(exercises)))
  const before = tally(answersOn(point, answersIn(ofSource(exercises, Source.Quiz, Source.Challenge))))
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

/**
 * Combines three spans of time: the period itself for the question counts, everything up to its
 * last day for levels and mastery, and all done exercises to date for the overall totals, such as
 * `number` and `studyTime`.
 */
export function situationOf(scope: Scope): LearnSituationReport {
  const { pupil, courseClass, period } = scope
  const { all, done, doneInPeriod, papers, learnt, answersSoFarOn } = exerciseDataOf(scope)
  const [current, allTime, selfStudy] = [tallyOf(doneInPeriod), tallyOf(done), tallyOf(ofSource(doneInPeriod, Source.SelfStudy))]
  const classwork = answersIn(ofSource(doneInPeriod, Source.Classwork))
  // The counts cover the period, but the level also rests on earlier answers, so a few mistakes in
  // a short period don't decide it alone.
  const practised = pointsIn(answersIn(doneInPeriod)).map((point) => ({
    ...practiceCountsOf(point, doneInPeriod),
    lv: levelOf(answersSoFarOn(point)),
  }))
  // One entry for each learnt point. The average below is 0 if there is none, because
  // `learnt.length &&` stops before the division.
  const masteries = learnt.map((point) => masteryOf(answersSoFarOn(point)))
  const grasp = masteries.filter((mastery) => mastery >= MASTERED).length
  // No level is null here, since a learnt point has at least one answer. The counts in `gradeMap`
  // therefore add up to `learnt.length`.
  const levels = learnt.map((point) => levelOf(answersSoFarOn(point)))
  const wrong = itemsInPeriod(period, wrongQuestionsIn(pupil, all))
  // Kept as a list because `mistakesMap` counts it by source. The cleared ones are the difference:
  // ten wrong questions with four uncleared give a `mistakeClean` of 6 and an accuracy of 60%.
  const uncleared = wrong.filter(({ isCleared }) => !isCleared)
  const mistakeClean = wrong.length - uncleared.length
  // The same count as in `planCountsOf`, so the open and finished papers agree between the two
  // reports.
  const finished = papers.filter(({ isDone }) => isDone).length
  return {
    knowledgeQuestionVO: {
      studyKnowledgeVOList: pointsIn(classwork).map((point) => {
        // Total and rate come from the period's classwork alone, unlike the level next to them.
        const { total, right, rate } = tally(answersOn(point, classwork))
        return {
          knowledgeName: point.name,
          lv: levelOf(answersSoFarOn(point)),
          sumNumber: total,
          correctNumber: right,
          accuracy: `${rate}%`,
        }
      }),
    },
    studyQuestionNumber: current.total,
    correctQuestionNumber: current.right,
    todayAccuracy: `${current.rate}%`,
    todayState: `${rateOfOthers(courseClass.classId, period.first)}%`,
    number: allTime.total,
    correctNum: allTime.right,
    accuracy: `${allTime.rate}%`,
    accuracyState: `${rateOfOthers(courseClass.classId)}%`,
    questionNumberBySource: {
      0: countsOf(ofSource(doneInPeriod, Source.Quiz)),
      1: countsOf(ofSource(doneInPeriod, Source.Homework)),
      2: countsOf(ofSource(doneInPeriod, Source.Retry)),
      5: countsOf(ofSource(doneInPeriod, Source.Challenge)),
    },
    questionNumberMap: {
      num: selfStudy.total,
      correct: selfStudy.right,
      mistake: wrong.length,
      mistakeClean,
      accuracy: `${percentOf(mistakeClean, wrong.length)}%`,
    },
    report: done[0]?.day,
    studyNumber: daysOf(done).length,
    studyTime: allTime.seconds,
    gradeMap: Object.fromEntries([0, 1, 2, 3, 4, 5].map((level) => [level, levels.filter((reached) => reached === level).length])),
    average: learnt.length && sum(masteries) / learnt.length,
    homeWorkNumberMap: { a1: papers.length - finished, a2: finished, a3: 0 },
    knowList: { grasp, notNum: learnt.length - grasp },
    studentKnowledgeDaysVOList: practised,
    knowListVos: practised.map(({ knowledgeName, allTimes = 0 }) => ({ knowledgeName, allTimes })),
    maps: countByTime(period, (happenedThen) => {
      // This `wrong` is a number of answers in one hour or day and hides the list of wrong
      // questions outside. An hour or day without exercises gives zeros.
      const { right, wrong } = tallyOf(doneInPeriod.filter(happenedThen))
      return { a1: wrong, a2: right, a4: 0 }
    }),
    source: countBySource((source) => tallyOf(ofSource(doneInPeriod, source)).total),
    mistakesMap: countBySource((source) => uncleared.filter((question) => question.source === source).length),
  }
}
