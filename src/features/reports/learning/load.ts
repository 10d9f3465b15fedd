import * as api from '@/api/learningReport'
import { activeBooks, isPhonicsBook, summariesOf, withProgress, type EnglishReport } from './english/record'
import { required } from './figures'
import { buildSubjectRecord } from './subject/record'
import { buildKnowledgeTable } from './subject/tables'

/** Returns the `data` of a response. Throws if the request fails or the report is no longer needed: then no further requests are sent. */
export type DataOf = <Data>(request: Promise<{ data: Data }>) => Promise<Data>

/** The figures of the first section. They are shown even if the rest of the report can't be loaded. */
export type Overview = Awaited<ReturnType<typeof loadOverview>>

export async function loadOverview(query: api.ReportQuery, dataOf: DataOf) {
  const plans = required(await dataOf(api.getAllAiPlanByBookIds(query)), 'the plans')
  const { studentLearningDuration, knowledgeCount } = required(await dataOf(api.getStudyDaysAndKnowledge(query)), 'the study days')
  return { plans, studyTimeLength: studentLearningDuration?.length ?? 0, knowledgeCount: knowledgeCount ?? 0 }
}

/** The data of the other sections of the report on a school subject. For English, see `EnglishReport`. */
export type Report = Awaited<ReturnType<typeof loadSubject>>

/** Without the fields of `Report` if these could not be loaded. */
export type SubjectData = { overview: Overview } & Partial<Report>

export async function loadSubject(query: api.ReportQuery, dataOf: DataOf, isArtTag: boolean) {
  const wrongQuestions = required(await dataOf(api.getWrongQuestionCenter(query)), 'the wrong questions')
  const chapters = required(await dataOf(api.getChapterStudyTime(query)), 'the chapters')
  const knowledge = buildKnowledgeTable(await dataOf(api.getSingleSubjectKnowledgeStatus(query)))
  const situation = await dataOf(api.getLearnSituation(query))
  return {
    reportChildData: buildSubjectRecord({ situation, wrongQuestions, chapters, knowledge, isArtTag }),
    initDefaultData: situation,
  }
}

export async function loadEnglish({ studentId, ...query }: api.ReportQuery, dataOf: DataOf): Promise<EnglishReport> {
  const idsOf = (books: api.EnglishBookStats[]) => books.map(({ bookId }) => bookId)

  const words = activeBooks(await dataOf(api.getClassData(studentId)))
  const wordReviews = words.length ? await dataOf(api.getUnitStatusList({ list: idsOf(words), studentId })) : []
  const sentences = activeBooks(await dataOf(api.countWordNumForSentence(studentId)))
  const sentenceReviews = sentences.length ? await dataOf(api.findBookDetailsForSentence(studentId, idsOf(sentences))) : []
  const studyProcessData = await dataOf(api.findStudyProcess(studentId, query))

  const classData = words.map(withProgress)
  const sentenceData = sentences.filter(({ bookId }) => !isPhonicsBook(bookId)).map(withProgress)
  const tableData = summariesOf(classData, wordReviews)
  const sentenceTableData = summariesOf(sentenceData, sentenceReviews)
  return { classData, tableData, sentenceData, sentenceTableData, studyProcessData }
}
