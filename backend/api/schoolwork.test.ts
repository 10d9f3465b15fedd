/*
 * Checks that papers, lesson reports, monthly figures and wrong questions of a simulated child
 * agree with each other, and who may read them. family creates a parent with demo students and
 * lessons and returns helpers that send requests for the first child. Most checks take the same
 * figure from several answers and compare the sums, so they hold for whatever numbers the demo
 * data has. The clock stands at 20 March 2026, which makes March the running month.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type {
  ChapterTime,
  EnglishBookStats,
  KnowledgeStatus,
  LearnSituationReport,
  PlanCounts,
  StudyProcess,
  WrongQuestionSummary,
} from '@/api/learningReport'
import type { PaperQuestion, PaperReport, TrainingPaper, TrainingPaperEntry } from '@/api/papers'
import type { Paged } from '@/api/records'
import { addPastCourseOrder } from '../rules/courses/orders'
import { demoLessons } from '../rules/lessons/demo'
import { lessonsOf } from '../rules/lessons/lessons'
import { sum } from '../rules/sum'
import { addInvitation } from '../rules/team/invitations'
import { rewardInviter } from '../rules/team/teams'
import { newClient } from '../testing'
import { demoStudents } from './students'

// Without useFakeTimers this replaces only Date, so real timers go on working during the requests.
beforeAll(() => void vi.setSystemTime(new Date('2026-03-20 12:00')))
afterAll(() => void vi.useRealTimers())

const PATH = '/parent/schedule/'
const MARCH = { weekTime: '2026-03-01', endTime: '2026-03-31' }
const MATHS = { classId: 502, bookId: 3101 }

function family() {
  const client = newClient()
  demoStudents(client.parent)
  demoLessons(client.parent)
  const studentId = client.parent.students[0]!.id
  const get = async <Data>(path: string) => (await client.get<Data>(PATH + path)).data
  const post = async <Data>(path: string, body: object) => (await client.post<Data>(PATH + path, { studentId, ...body })).data
  // The lesson must belong to the class in MATHS, because the reports below are asked for that
  // class and have to cover its papers. findLast takes the last one that is finished.
  const lesson = lessonsOf(client.parent, studentId).findLast((held) => held.isFinished && held.class.classId === MATHS.classId)!
  return { client, studentId, lesson, get, post, papers: () => get<TrainingPaperEntry[]>(`schedulePaper/${lesson.id}`) }
}

/**
 * The groups of questions stand either in questionList or in questionTypes; both are flattened in
 * their order.
 */
const questionsOf = ({ questionList, questionTypes }: TrainingPaper) => (questionList ?? questionTypes)!.flatMap(({ list }) => list)
/**
 * A question with parts is right if all its parts are, checked recursively. Otherwise at least one
 * answer must be given, since every() is true for an empty list and would count a blank as right.
 */
const isRight = ({ sonQuestionList: parts, studentAnswer: given = [] }: PaperQuestion): boolean =>
  parts?.length ? parts.every(isRight) : given.length > 0 && given.every(({ isTrue }) => isTrue)

test('the numbers of questions and right answers are the same in the papers, their reports and the report of the lesson', async () => {
  const { studentId, lesson, get, post, papers } = family()
  const entries = await papers()
  expect(entries.map(({ isFinish }) => isFinish)).toEqual([1, 1, 0])
  const counts = []
  // The third paper is unfinished and has no result to compare.
  for (const { homeworkStudentId } of entries.slice(0, 2)) {
    const questions = questionsOf(await get(`questionAnswer/${homeworkStudentId}`))
    const [total, right] = [questions.length, questions.filter(isRight).length]
    const report = await get<PaperReport>(`newHomeworkStudent/${homeworkStudentId}`)
    expect(report.questionCount).toBe(total)
    // Precision 0 accepts a difference below 0.5, which leaves room for a rounded percentage: 17
    // of 24 is 70.83 and may be reported as 71.
    expect(report.correctNumRate).toBeCloseTo((right * 100) / total, 0)
    // A question listed under two knowledge points, or under none, would make this sum differ from
    // the total.
    expect(sum(report.knowledgeHomeworkVOList.map((point) => point.questionReportDTOList.length))).toBe(total)
    counts.push({ totalC: total, rightC: right })
  }

  const query = { ...MATHS, createTime: lesson.day }
  const day = await post<LearnSituationReport>('findStudyCentre', query)
  const modules = day.knowledgeQuestionVO.studyKnowledgeVOList
  // The first paper is found again in the figures by knowledge module, the second under source 1
  // of the same day.
  expect({ totalC: sum(modules.map((one) => one.sumNumber!)), rightC: sum(modules.map((one) => one.correctNumber!)) }).toEqual(counts[0])
  expect(day.questionNumberBySource[1]).toMatchObject(counts[1]!)
  expect(Object.keys(day.maps!)).toHaveLength(24)
  const chapters = await get<ChapterTime[]>(`getChapterStudyTime?studentId=${studentId}&classId=502&bookId=3101&createTime=${lesson.day}`)
  // allTimes is converted with Number because + would join texts instead of adding them.
  expect(sum(chapters.map(({ studyTime }) => studyTime))).toBe(sum(day.knowListVos!.map(({ allTimes }) => Number(allTimes))))
  // The three papers from above: two finished, one not.
  expect(await post<PlanCounts>('getAllAiPlanByBookIds', query)).toEqual({ finishNum: 2, totalNum: 3, noNum: 1 })
})

test('the figures of a month add up; another month, class or book has different figures', async () => {
  const { post } = family()
  const reportOf = (query: object) => post<LearnSituationReport>('findStudyCentre', { ...MATHS, ...MARCH, ...query })
  const march = await reportOf({})
  // The month is split in two ways, the questions by source and the right answers over the entries
  // of maps; each split must add up to the total beside it.
  expect(sum(Object.values(march.source!))).toBe(march.studyQuestionNumber)
  expect(sum(Object.values(march.maps!).map((day) => day!.a2!))).toBe(march.correctQuestionNumber)
  const status = await post<KnowledgeStatus>('getSingleSubjectKnowledgeStatus', { ...MATHS, ...MARCH })
  expect(sum(status.bookKnowledgeStatusList.map(({ correctNum }) => correctNum!))).toBe(march.correctNum)
  const { maps, monthWrongNum, monthClearNum } = await post<WrongQuestionSummary>('getWrongQuestionCenter', { ...MATHS, ...MARCH })
  const days = Object.values(maps!).map((day) => day!)
  const { mistake, mistakeClean } = march.questionNumberMap
  // The sums over the days, the monthly totals and the learning report must all give the same
  // mistakes and cleared mistakes.
  expect([sum(days.map((day) => day.questionNum!)), sum(days.map((day) => day.clearNum!))]).toEqual([mistake, mistakeClean])
  expect([monthWrongNum, monthClearNum]).toEqual([mistake, mistakeClean])

  const changes = [{}, { weekTime: '2026-02-01', endTime: '2026-02-28' }, { classId: 501 }, { classId: 503, bookId: 3201 }]
  const reports = await Promise.all(changes.map(reportOf))
  // Each report is reduced to a text of its question count and accuracy. Four different texts show
  // that every change of the query reaches the figures; a filter that was ignored would repeat the
  // first text.
  expect(new Set(reports.map((one) => `${one.studyQuestionNumber} ${one.todayAccuracy}`)).size).toBe(changes.length)
  // Nothing was studied in October 2025, yet number is the same as in March, so it does not depend
  // on the period.
  const idle = await reportOf({ weekTime: '2025-10-01', endTime: '2025-10-31' })
  expect(idle).toMatchObject({ studyQuestionNumber: 0, studentKnowledgeDaysVOList: [], number: march.number })
})

test('the summary of an English book has the same numbers of words as its tables, also when two classes use the book', async () => {
  const { client, post } = family()
  // The order adds a second class for a book that the child already has. If books were listed per
  // class, the book would appear twice and more would not be empty.
  addPastCourseOrder(client.parent, '2026-02-20', { variantId: 71, num: 8, student: client.parent.students[0]! })
  const [book, phonics, ...more] = await post<EnglishBookStats[]>('countWordNum', {})
  const { todaySource, totalSource } = await post<StudyProcess>('findStudyProcess', { classId: 507, bookId: book!.bookId, ...MARCH })
  // For each way of learning, the strange and the familiar words together must give the studied
  // number in the summary.
  expect(totalSource!.a1!.map((row) => row!.strangeNum + row!.familiarizeNum)).toEqual(book!.wordBookVoList!.map((way) => way.studyNumber))
  expect(todaySource).not.toEqual(totalSource)
  expect(phonics).toMatchObject({ bookId: 2070, wordBookVoList: [{ source: 0 }, { source: 2 }] })
  expect(more).toEqual([])
})

test('a question that the parent marks as wrong is marked on its paper, and counts once in the report', async () => {
  const { studentId, get, post, papers } = family()
  const [paper] = await papers()
  const questions = async () => questionsOf(await get(`paperInfo/${paper!.id}?studentId=${studentId}`))
  const answers = questionsOf(await get(`questionAnswer/${paper!.homeworkStudentId}`))
  const [right, wrong] = [answers.find(isRight)!, answers.find((question) => !isRight(question))!]
  const summary = () => post<WrongQuestionSummary>('getWrongQuestionCenter', { ...MATHS, ...MARCH })
  const before = await summary()
  // The question answered right is sent twice to test a repeat, and 5 is an id that must add
  // nothing.
  for (const questionId of [right.questionId, right.questionId, wrong.questionId, 5])
    await post('addWrongQuestion', { ...MATHS, questionId, importantLevel: 2, wrongReason: '3' })
  expect((await questions()).filter(({ isError }) => isError)).toHaveLength(2)
  // Four requests add 1: the question answered wrong was already in the list, and neither the
  // repeat nor the id 5 counts.
  expect(await summary()).toMatchObject({ hisWrongQuestionNum: before.hisWrongQuestionNum! + 1, monthWrongNum: before.monthWrongNum! + 1 })
})

test('the long demo paper has 200 formulas', async () => {
  const { get, post } = family()
  const { list } = await post<Paged<TrainingPaperEntry>>('getAllSchedule', { isEnglish: 0, pageNum: 1, pageSize: 999 })
  const questions = questionsOf(await get(`questionAnswer/${list.find(({ title }) => title.endsWith('口算挑战'))!.homeworkStudentId}`))
  // Each pair of dollar signs in title and explanation is one formula, and each expected or given
  // answer adds one. Two in the title, one in the explanation and one answer of each kind make 2 +
  // 1 + 1 + 1 = 5.
  const formulasOf = ({ title, parse, answer, studentAnswer }: PaperQuestion) =>
    `${title}${parse}`.match(/\$[^$]+\$/g)!.length + answer!.length + studentAnswer!.length
  expect(sum(questions.map(formulasOf))).toBe(200)
  expect(new Set(questions.map(({ title }) => title)).size).toBe(questions.length)
})

test("papers and reports can't be read by strangers; the leader of the parent's team can read them, but not mark questions", async () => {
  const { client, studentId, lesson, get, papers } = family()
  const { id, homeworkStudentId } = (await papers())[0]!
  const other = newClient()
  const paths = [`schedulePaper/${lesson.id}`, `questionAnswer/${homeworkStudentId}`, `newHomeworkStudent/${homeworkStudentId}`]
  paths.push(
    `paperInfo/${id}?studentId=${studentId}`,
    `englishPaperInfo/${id}/${studentId}`,
    `countWordNumForSentence?studentId=${studentId}`,
  )
  // Reduces all answers to a set of whether the code was 0. A set with one value means that every
  // address decided alike; a single exception would put both values in it.
  const answered = async () => {
    const posts = ['findListStu', 'findStudyCentre'].map((path) => other.post(PATH + path, { studentId, ...MATHS, ...MARCH }))
    return new Set((await Promise.all([...paths.map((path) => other.get(PATH + path)), ...posts])).map(({ code }) => code === 0))
  }
  expect(await answered()).toEqual(new Set([false]))

  // The stranger becomes the inviter and thereby the leader of the parent's team. The same client
  // then asks the same addresses again, so the changed answer comes from this relation alone.
  addInvitation(other.parent, client.parent)
  rewardInviter(client.parent, other.parent.id)
  expect(await answered()).toEqual(new Set([true]))
  const { questionId } = questionsOf(await get(`paperInfo/${id}?studentId=${studentId}`))[0]!
  const marked = await other.post(`${PATH}addWrongQuestion`, { studentId, ...MATHS, questionId, importantLevel: 1, wrongReason: '1' })
  expect(marked.msg).toBe('只能为自己的孩子添加错题')
})
