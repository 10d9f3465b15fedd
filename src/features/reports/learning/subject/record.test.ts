/*
 * Runs the builders of the subject report on small made-up answers and compares the figures and
 * table rows they return. Most cases start from `BLANK` and replace only the groups they are
 * about, so an expected number can be worked out from the case itself. The two `return…` functions
 * for the trends are also called directly, as their sorting and their handling of gaps are easier
 * to see there.
 */
import { expect, test } from 'vitest'
import type { LearnSituationReport } from '@/api/learningReport'
import type { ReportTable } from '../parts/table'
import { disposeImg } from './levels'
import { buildSubjectRecord, buildWrongQuestionCenter } from './record'
import { returnQuetionNumArr, returnWrongQuetionNumArr } from './series'
import { buildKnowledgeTable } from './tables'

/**
 * The least that a report for a book other than an arts book can be built from. Each key is
 * needed, which the test that sets them to null one by one relies on. An arts book also needs
 * question source 5.
 */
const BLANK: LearnSituationReport = {
  knowledgeQuestionVO: { studyKnowledgeVOList: [] },
  questionNumberBySource: { 0: {}, 1: {}, 2: {} },
  questionNumberMap: {},
  homeWorkNumberMap: { a1: 0, a2: 0, a3: 0 },
  knowList: {},
  studentKnowledgeDaysVOList: [],
}

/**
 * The groups are replaced whole, not merged, so a case that passes `questionNumberBySource` must
 * list all the sources it needs.
 */
const build = (situation: Partial<LearnSituationReport>, isArtTag = false) => buildSubjectRecord({ ...BLANK, ...situation }, isArtTag)

const rowsOf = ({ tBodyData }: ReportTable) => tBodyData.map((row) => row.map(({ value }) => value).join(' '))
const valuesOf = (entries: { value: number }[]) => entries.map(({ value }) => value)
const knowledgeQuestionVO = { studyKnowledgeVOList: [{ knowledgeName: '周长', lv: 3, sumNumber: 8, correctNumber: 4, accuracy: '50%' }] }

// In the first case, 87.5% is cut to 87. In the second, 10 - 8 = 2 questions remain but 10 - 4 = 6
// right answers, so 4 questions are added to both the row and the total. Without an accuracy, the
// right answers count as 0. In the last case, 5 - 8 is negative and becomes 0, and the total stays
// 5.
test.each<[Partial<LearnSituationReport>, string, number]>([
  [{ studyQuestionNumber: 100, todayAccuracy: '87.5%' }, '100 87 87%', 100],
  [{ studyQuestionNumber: 10, todayAccuracy: '100%', knowledgeQuestionVO }, '6 6 100%', 14],
  [{ studyQuestionNumber: 10, knowledgeQuestionVO }, '2 0 0%', 10],
  [{ studyQuestionNumber: 5, todayAccuracy: '0%', knowledgeQuestionVO }, '0 0 0%', 5],
])('for %j, the row of other questions is %s, and the total is %d', (situation, row, total) => {
  const { studyModelData, studyQuestionNumber } = build(situation)
  expect(rowsOf(studyModelData)).toContain(`其他板块做题 ${row}`)
  expect(studyQuestionNumber).toBe(total)
})

test('an arts book has challenges in place of the quiz, and three levels instead of six', () => {
  const counts = (totalC: number) => ({ totalC, rightC: 1, accuracy: '9%' })
  const situation = {
    knowledgeQuestionVO,
    studyQuestionNumber: 40,
    todayAccuracy: '50%',
    questionNumberBySource: { 0: counts(2), 1: counts(3), 2: counts(4), 5: counts(5) },
    questionNumberMap: { num: 3, correct: 2, mistake: 7, mistakeClean: 6 },
    gradeMap: { 0: 3, 1: 2, 3: 1, 4: 4, 5: 5 },
  }
  const [maths, arts] = [build(situation), build(situation, true)]
  // Other questions: 40 - 8 - (2 + 3 + 4) - 3 = 20. Right ones: 20 - 4 - (1 + 1 + 1) - 2 = 11,
  // which is 55%.
  const rest = ['作业 3 1 9%', '自我提升 3 2 67%', '其他板块做题 20 11 55%', '错题 4 1 9%', '错题清理 7 6 0']
  expect(rowsOf(maths.studyModelData)).toEqual(['周长 8 4 50%', '学前小测 2 1 9%', ...rest])
  expect(rowsOf(arts.studyModelData)).toEqual(['周长 8 4 50%', '闯关 5 1 9%', ...rest])
  // The arts rings add up pairs of levels: 3 + 2, 0 + 1 and 4 + 5.
  expect([maths, arts].map(({ gradeMapArr }) => valuesOf(gradeMapArr).join())).toEqual(['3,2,0,1,4,5', '5,1,9'])
  // The fifth character from the end is the medal's number, just before ".png". Medal 1 is for a
  // point without a level.
  expect([null, 1, 2, 5].map((level) => disposeImg(level, true).at(-5))).toEqual(['1', '2', '3', '4'])
})

// The values are chosen to go wrong if the order of the calculation changes: 0.29 * 100 and 57 /
// 100 * 100 both come out slightly below the whole number, and rounding down would lose 1.
test('figures are rounded without errors of binary fractions', () => {
  const situation = { average: 87.456, studyTime: 125, homeWorkNumberMap: { a1: 1, a2: 2, a3: 0 } }
  const record = build(situation)
  expect(record).toMatchObject({ average: 87.46, learningOutcomesData: { learnTime: 2, startDate: '暂无数据' } })
  expect(valuesOf(record.homeWorkNumberData)).toEqual([66.7, 33.3])
  expect(valuesOf(build({}).homeWorkNumberData)).toEqual([0, 0])

  const center = buildWrongQuestionCenter({ errAccuracy: 0.456, accuracy: 0.29 })
  expect(center).toMatchObject({ errAccuracy: '45%', accuracy: '29%', errTodayState: '0%' })

  const bookKnowledgeStatusList = [
    { knowledgeName: '倍', point: 60, correctNum: 57, mistakeNum: 43 },
    { knowledgeName: '角', point: 0 },
  ]
  expect(rowsOf(buildKnowledgeTable({ bookKnowledgeStatusList }))).toEqual(['倍 60% 57/100 = 57% 100', '角 0% 0/0 = 0% 0'])
})

test.each(Object.keys(BLANK))('building the record throws without %s', (name) => expect(() => build({ [name]: null })).toThrow('lacks'))

test('days are sorted by date, and a day with a missing count has 0 questions', () => {
  // The second day has only `a2`, so its right answers are kept while its number of questions is
  // 0.
  const maps = { '2025-03-10': { a1: 1, a2: 2, a4: 3 }, '2025-03-02': { a2: 4 }, '2025-03-05': null }
  expect(returnQuetionNumArr({ maps })).toEqual({
    labels: ['2025-03-02', '2025-03-05', '2025-03-10'],
    right: [4, 0, 2],
    done: [0, 0, 6],
  })
})

test('hour 0 comes last as "次日0时"; for wrong questions, it comes first, and the keys stay as they are', () => {
  const keys = ['2025-03-04 10', '2025-03-04 00', '2025-03-04 09']
  // Index 0 is falsy, so 10 o'clock gets null and must count as 0 in both results.
  const maps = Object.fromEntries(keys.map((key, index) => [key, index ? { a2: index, clearNum: index, questionNum: 5 } : null]))
  expect(returnQuetionNumArr({ maps })).toMatchObject({ labels: ['9时', '10时', '次日0时'], right: [2, 0, 1] })
  expect(returnWrongQuetionNumArr(maps)).toEqual({
    labels: [...keys].sort(),
    cleared: [1, 2, 0],
    wrong: [5, 5, 0],
    currentCleanNum: 3,
    currentWrongQuestionNum: 10,
  })
})
