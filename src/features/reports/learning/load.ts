import * as api from '@/api/learningReport'
import { countedBooks, isPhonicsBook, summariesOf, withRows, type EnglishReport } from './english/record'
import { required } from './figures'
import { buildSubjectRecord } from './subject/record'
import { buildKnowledgeTable } from './subject/tables'

/** The `data` of a request. It rejects once nobody waits for the report any more, so nothing more is asked. */
export type Answer = <Data>(request: Promise<{ data: Data }>) => Promise<Data>

/** All that is shown of a school subject. */
export type Report = Awaited<ReturnType<typeof loadSubject>>

export async function loadSubject(query: api.ReportQuery, answer: Answer, isArtTag: boolean) {
  const plans = required(await answer(api.getAllAiPlanByBookIds(query)), 'the plans')
  const { studentLearningDuration, knowledgeCount = 0 } = await answer(api.getStudyDaysAndKnowledge(query))
  const wrongQuestions = required(await answer(api.getWrongQuestionCenter(query)), 'the wrong questions')
  const chapters = required(await answer(api.getChapterStudyTime(query)), 'the chapters')
  const knowledge = buildKnowledgeTable(await answer(api.getSingleSubjectKnowledgeStatus(query)))
  const situation = await answer(api.getLearnSituation(query))
  const record = buildSubjectRecord({ situation, wrongQuestions, chapters, knowledge, isArtTag })
  return {
    plans,
    reportChildData: { ...record, studyTimeLength: studentLearningDuration?.length ?? 0, knowledgeCount },
    initDefaultData: situation,
  }
}

export async function loadEnglish({ studentId, ...query }: api.ReportQuery, answer: Answer): Promise<EnglishReport> {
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
  return { classData, tableData, sentenceData, sentenceTableData, studyProcessData }
}
