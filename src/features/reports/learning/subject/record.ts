/*
 * `buildWrongQuestionCenter`, `chapterSlices` and `buildSubjectRecord` each turn one answer into
 * data for charts and tables, and `load.ts` calls them as the answers arrive. Absent numbers
 * become 0 or "0%", while an absent group that a chart or table is built from throws through
 * `required`. `buildSubjectRecord` takes its total from `otherQuestions`, which `buildModuleTable`
 * also calls, so a raised total agrees with the table. The builders keep no state, but
 * `initDefaultData` is the server's answer itself and not a copy.
 */
import type { ChapterTime, LearnSituationReport, PlanCounts, WrongQuestionSummary } from '@/api/learningReport'
import { generateColors } from '@/shared/charts/palette'
import { reportPicture } from '@/shared/charts/pictures'
import type { BarSeries } from '../charts/bars'
import type { PieSlice } from '../charts/pies'
import type { TrendSeries } from '../charts/trend'
import { percentOf, required } from '../figures'
import { levelRings } from './levels'
import { defaultModelData, returnQuetionNumArr, returnWrongQuetionNumArr } from './series'
import { buildModuleTable, otherQuestions } from './tables'

/* Converts the server's answers into the figures of the report on a school subject. */

/** The server doesn't say which plans were finished on time, so "按时完成" counts all finished ones. */
export const buildTopData = ({ finishNum, totalNum, noNum }: PlanCounts) =>
  [
    { lable: '已完成', value: `${finishNum ?? 0}/${totalNum ?? 0}` },
    { lable: '按时完成', value: finishNum ?? 0 },
    { lable: '待完成', value: noNum ?? 0 },
  ].map((figure, index) => ({ ...figure, icon: reportPicture(`learnSituation/icon-${index + 1}.png`) }))

/** 0.456 → "45%". The small addend corrects the error of binary fractions: 0.29 * 100 is a little less than 29. */
const fractionText = (fraction?: number) => `${Math.floor((fraction ?? 0) * 100 + 1e-9)}%`

/**
 * The values are numbers of questions, not shares. Both slices are returned even if a count is
 * absent.
 */
const monthSlices = (wrong?: number, cleared?: number): PieSlice[] => [
  { name: '错题数（题)', color: '#FFC90C', value: wrong ?? 0 },
  { name: '清理数（题)', color: '#F64949', value: cleared ?? 0 },
]

/**
 * Derived from the builder, so a field added or renamed there changes `SubjectReport` in `load.ts`
 * too.
 */
export type WrongQuestionCenter = ReturnType<typeof buildWrongQuestionCenter>

/**
 * The two accuracies arrive as fractions and are turned into text here, whereas the `…State`
 * values are passed on as they are. Without `maps`, the trend is empty and both of its sums are 0.
 */
export function buildWrongQuestionCenter(summary: WrongQuestionSummary) {
  // `sums` holds what is left, `currentCleanNum` and `currentWrongQuestionNum`. Any further field
  // that `returnWrongQuetionNumArr` returns would end up in the result as well.
  const { labels, cleared, wrong, ...sums } = returnWrongQuetionNumArr(summary.maps)
  // The entries of `color`, `typeArr` and `typeData` belong together by position, so they must be
  // reordered together.
  const maps: TrendSeries = { color: ['#F64949', '#FFCA0C'], typeArr: ['错题数', '清理数'], typeData: [wrong, cleared], footerData: labels }
  return {
    ...sums,
    maps,
    hisWrongQuestionNum: summary.hisWrongQuestionNum ?? 0,
    hisCleanNum: summary.hisCleanNum ?? 0,
    errAccuracy: fractionText(summary.errAccuracy),
    errAccuracyState: summary.errAccuracyState || '0%',
    accuracy: fractionText(summary.accuracy),
    errTodayState: summary.errTodayState || '0%',
    monthPieData: monthSlices(summary.monthWrongNum, summary.monthClearNum),
    preMonthPieData: monthSlices(summary.preMonthWrongNum, summary.preMonthClearNum),
  }
}

/**
 * A day or hour that lacks one of the three counts has 0 questions but keeps its right answers: `{
 * a2: 4 }` gives 0 and 4.
 */
function questionTrend(situation: LearnSituationReport): TrendSeries {
  const { labels, right, done } = returnQuetionNumArr(situation)
  return { color: ['#5CB3F7', '#F29A3B'], typeArr: ['练习题数', '正确数'], typeData: [done, right], footerData: labels }
}

/**
 * The order, names and colours come from `defaultModelData`, and counts under other keys are
 * ignored. Each slice is a copy, because the same list serves both the questions and the mistakes.
 */
const moduleSlices = (counts?: Record<string, number>): PieSlice[] =>
  defaultModelData.map((module) => ({ ...module, value: counts?.[module.sourkey] ?? 0 }))

/**
 * The shares are percentages with one decimal. Each is rounded by itself, so they can add up to
 * slightly more than 100: 1 of 16 gives 6.3 and 15 of 16 gives 93.8.
 */
function homeworkSlices({ a1 = 0, a2 = 0, a3 = 0 }): PieSlice[] {
  // Multiplying by 10 before rounding and dividing afterwards keeps the decimal: 2 of 3 gives
  // 666.67, then 667, then 66.7. With no homework at all, `percentOf` returns 0.
  const share = (count: number) => Math.round(percentOf(count * 10, a1 + a2 + a3)) / 10
  return [
    { name: '已完成', color: '#27BF97', value: share(a2) },
    { name: '未完成', color: '#FFCD1C', value: share(a1 + a3) },
  ]
}

/**
 * `notNum` is taken from the answer and not worked out from `grasp`, so the two need not add up to
 * the number of points in the book.
 */
const masterySlices = ({ grasp, notNum }: LearnSituationReport['knowList']): PieSlice[] => [
  { name: '已掌握', color: '#7F58FF', value: grasp ?? 0 },
  { name: '未掌握', color: '#20CDFF', value: notNum ?? 0 },
]

/**
 * A chapter without a study time stays in the list with 0, so that each chapter keeps the colour
 * at its own index.
 */
export function chapterSlices(chapters: ChapterTime[]): PieSlice[] {
  const colors = generateColors(chapters.length)
  return chapters.map(({ unitName, studyTime }, index) => ({ name: unitName, color: colors[index]!, value: studyTime ?? 0 }))
}

/**
 * Both series share one list of names, and their data follow its order. A point without a name
 * gets an empty label, since leaving it out would shift the labels against the bars.
 */
function answerBars(points: LearnSituationReport['studentKnowledgeDaysVOList']): BarSeries[] {
  const lable = points.map(({ knowledgeName }) => knowledgeName ?? '')
  return [
    { name: '正确数量', color: '#27BF97', lable, data: points.map(({ correctNum }) => correctNum ?? 0) },
    { name: '错误数量', color: '#F64949', lable, data: points.map(({ mistakeNum }) => mistakeNum ?? 0) },
  ]
}

export type SubjectRecord = ReturnType<typeof buildSubjectRecord>

/** Missing numbers count as 0. Throws if a list or a group of numbers is missing. */
export const buildSubjectRecord = (situation: LearnSituationReport, isArtTag: boolean) => ({
  studyQuestionNumber: otherQuestions(situation).ofPeriod,
  correctQuestionNumber: situation.correctQuestionNumber ?? 0,
  todayAccuracy: situation.todayAccuracy || '0%',
  todayState: situation.todayState || '0%',
  number: situation.number ?? 0,
  correctNum: situation.correctNum ?? 0,
  accuracy: situation.accuracy || '0%',
  accuracyState: situation.accuracyState || '0%',
  average: Math.round((situation.average ?? 0) * 100) / 100,
  learningOutcomesData: {
    startDate: situation.report || '暂无数据',
    learnCount: situation.studyNumber ?? 0,
    learnTime: Math.floor((situation.studyTime ?? 0) / 60),
    number: situation.number ?? 0,
    accuracy: situation.accuracy || 0,
  },
  studyModelData: buildModuleTable(situation, isArtTag),
  gradeMapArr: levelRings(situation.gradeMap, isArtTag),
  quetionNumArrData: questionTrend(situation),
  doQuetionArrRelationData: moduleSlices(situation.source),
  doQuetionArrErrData: moduleSlices(situation.mistakesMap),
  homeWorkNumberData: homeworkSlices(required(situation.homeWorkNumberMap, 'homeWorkNumberMap')),
  knowListData: masterySlices(required(situation.knowList, 'knowList')),
  knowledgeStudyTimeListData: answerBars(required(situation.studentKnowledgeDaysVOList, 'the practised points')),
  /** For the sunburst chart. */
  initDefaultData: situation,
})
