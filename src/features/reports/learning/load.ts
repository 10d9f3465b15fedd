import * as api from '@/api/learningReport'
import type { PieSlice } from './charts/pies'
import { activeBooks, isPhonicsBook, summariesOf, withProgress, type EnglishReport } from './english/record'
import { required } from './figures'
import { buildSubjectRecord, buildWrongQuestionCenter, chapterSlices, type SubjectRecord, type WrongQuestionCenter } from './subject/record'
import { buildKnowledgeTable, type KnowledgeTable } from './subject/tables'

/*
 * Each `load…` function adds the answers to `report` as they arrive. If a request fails, or an answer is incomplete, the function throws, and
 * sends no more requests.
 */

/** Returns the `data` of a response. Throws if the request fails, or if the report is no longer needed. */
export type DataOf = <Data>(request: Promise<{ data: Data }>) => Promise<Data>

/** The report on a school subject, as far as it has loaded. For English, see `EnglishReport`. */
export interface SubjectReport {
  plans?: api.PlanCounts
  studyDays?: api.StudyDays
  wrongQuestionCenter?: WrongQuestionCenter
  chapterStudyTimeListData?: PieSlice[]
  singleSubjectKnowledgeData?: KnowledgeTable
  reportChildData?: SubjectRecord
}

export async function loadSubject(report: SubjectReport, query: api.ReportQuery, dataOf: DataOf, isArtTag: boolean) {
  report.plans = required(await dataOf(api.getAllAiPlanByBookIds(query)), 'the plans')
  report.studyDays = required(await dataOf(api.getStudyDaysAndKnowledge(query)), 'the study days')
  report.wrongQuestionCenter = buildWrongQuestionCenter(required(await dataOf(api.getWrongQuestionCenter(query)), 'the wrong questions'))
  report.chapterStudyTimeListData = chapterSlices(required(await dataOf(api.getChapterStudyTime(query)), 'the chapters'))
  report.singleSubjectKnowledgeData = buildKnowledgeTable(await dataOf(api.getSingleSubjectKnowledgeStatus(query)))
  report.reportChildData = buildSubjectRecord(await dataOf(api.getLearnSituation(query)), isArtTag)
}

export async function loadEnglish(report: EnglishReport, { studentId, ...query }: api.ReportQuery, dataOf: DataOf) {
  const idsOf = (books: api.EnglishBookStats[]) => books.map(({ bookId }) => bookId)

  const words = activeBooks(await dataOf(api.getClassData(studentId)))
  const wordReviews = words.length ? await dataOf(api.getUnitStatusList({ list: idsOf(words), studentId })) : []
  const classData = words.map(withProgress)
  Object.assign(report, { classData, tableData: summariesOf(classData, wordReviews) })

  const sentences = activeBooks(await dataOf(api.countWordNumForSentence(studentId)))
  const sentenceReviews = sentences.length ? await dataOf(api.findBookDetailsForSentence(studentId, idsOf(sentences))) : []
  const sentenceData = sentences.filter(({ bookId }) => !isPhonicsBook(bookId)).map(withProgress)
  Object.assign(report, { sentenceData, sentenceTableData: summariesOf(sentenceData, sentenceReviews) })

  report.studyProcessData = (await dataOf(api.findStudyProcess(studentId, query))) ?? {}
}
