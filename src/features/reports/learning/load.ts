import * as api from '@/api/learningReport'
import { countedBooks, isPhonicsBook, summariesOf, withRows, type EnglishReport } from './english/record'
import { required } from './figures'
import { buildKnowledgeTable } from './subject/tables'
import { buildSubjectRecord, type SubjectRecord } from './subject/record'

/** All that the page shows of one book and period; a load that ends early leaves some of it out. */
export interface Report {
  plans?: api.PlanCounts
  reportChildData: Partial<SubjectRecord> & { studyTimeLength?: number; knowledgeCount?: number }
  initDefaultData?: api.LearnSituationReport
  reportEnglishChildData?: EnglishReport
}

export interface Load {
  query: api.ReportQuery
  /** The `data` of a request. It rejects once this load is no longer wanted, so nothing more is asked or kept. */
  answer: <Data>(request: Promise<{ data: Data }>) => Promise<Data>
  /** Lays what has arrived over the report. */
  keep: (part: Partial<Report>) => void
}

export async function loadSubject({ query, answer, keep }: Load, isArtTag: boolean) {
  keep({ plans: required(await answer(api.getAllAiPlanByBookIds(query)), 'the plans') })
  const { studentLearningDuration, knowledgeCount } = await answer(api.getStudyDaysAndKnowledge(query))
  keep({ reportChildData: { studyTimeLength: studentLearningDuration?.length ?? 0, knowledgeCount } })

  const wrongQuestions = required(await answer(api.getWrongQuestionCenter(query)), 'the wrong questions')
  const chapters = required(await answer(api.getChapterStudyTime(query)), 'the chapters')
  const knowledge = buildKnowledgeTable(await answer(api.getSingleSubjectKnowledgeStatus(query)))
  const situation = await answer(api.getLearnSituation(query))
  keep({ initDefaultData: situation, reportChildData: buildSubjectRecord({ situation, wrongQuestions, chapters, knowledge, isArtTag }) })
}

export async function loadEnglish({ query: { studentId, ...query }, answer, keep }: Load) {
  const idsOf = (books: api.EnglishBookStats[]) => books.map(({ bookId }) => bookId)

  const words = countedBooks(await answer(api.getClassData(studentId)))
  const wordReviews = words.length ? await answer(api.getUnitStatusList({ list: idsOf(words), studentId })) : []
  const sentences = countedBooks(await answer(api.countWordNumForSentence(studentId)))
  const sentenceReviews = sentences.length ? await answer(api.findBookDetailsForSentence(studentId, idsOf(sentences))) : []
  const studyProcessData = await answer(api.findStudyProcess(studentId, query))

  const classData = words.map(withRows)
  const sentenceData = sentences.filter(({ bookId }) => !isPhonicsBook(bookId)).map(withRows)
  const tableData = summariesOf(classData, wordReviews)
  const sentenceTableData = summariesOf(sentenceData, sentenceReviews)
  keep({ reportEnglishChildData: { classData, tableData, sentenceData, sentenceTableData, studyProcessData } })
}
