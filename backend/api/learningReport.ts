/*
 * Answers the requests for a child's learning reports. Two kinds of lookup come first: `scopeOf`
 * turns a report query into the scope the figures are taken from, and `pupilOf` finds the student
 * for the requests about word books. Both get the signed-in parent, so a new request should go
 * through one of them rather than use the ids in the body directly.
 */
import type { ReportQuery } from '@/api/learningReport'
import type { PageQuery } from '@/api/records'
import { EndpointGroup, paged } from '../endpointGroup'
import { bookReviewsOf, bookStatsOf, studyProcessOf } from '../rules/schoolwork/englishReport'
import { scopeOf, type Scope } from '../rules/schoolwork/period'
import { classBooksOf, pupilOf } from '../rules/schoolwork/pupils'
import {
  chapterTimesOf,
  knowledgeStatusOf,
  planCountsOf,
  situationOf,
  studyDaysOf,
  wrongQuestionSummaryOf,
} from '../rules/schoolwork/subjectReport'

/** The learning reports of a child in a class, over a month or for one lesson. */
export const learningReport = new EndpointGroup('/parent/schedule')

interface OfStudent {
  studentId: number
}

learningReport.post<OfStudent & PageQuery>('/findListStu', ({ parent, body }) => paged(classBooksOf(pupilOf(parent, body.studentId)), body))

/**
 * Registers a POST request whose answer is computed from the scope alone. The six reports below
 * differ only in the function that makes the figures, so a further one of this kind takes a single
 * line.
 */
const report = (path: string, figuresOf: (scope: Scope) => unknown) =>
  learningReport.post<ReportQuery>(path, ({ parent, body }) => figuresOf(scopeOf(parent, body)))

report('/getAllAiPlanByBookIds', planCountsOf)
report('/getStudyDaysAndKnowledge', studyDaysOf)
report('/getWrongQuestionCenter', wrongQuestionSummaryOf)
report('/getSingleSubjectKnowledgeStatus', knowledgeStatusOf)
report('/findStudyCentre', situationOf)
report('/findStudyProcess', studyProcessOf)

// Not registered with `report`, as it is a GET request and its scope comes from the query instead
// of the body.
learningReport.get('/getChapterStudyTime', ({ parent, query }) => chapterTimesOf(scopeOf(parent, query)))

// The same rule counts words and sentences, chosen by the last argument. The sentences are
// requested with GET, so the student's id arrives there as text and not as a number.
learningReport.post<OfStudent>('/countWordNum', ({ parent, body }) => bookStatsOf(pupilOf(parent, body.studentId), 'words'))

learningReport.get('/countWordNumForSentence', ({ parent, query }) => bookStatsOf(pupilOf(parent, query.studentId), 'sentences'))

// `list` narrows the details to the given books; the request for sentences below works alike.
learningReport.post<OfStudent & { list: number[] }>('/findBookDetails', ({ parent, body }) =>
  bookReviewsOf(pupilOf(parent, body.studentId), 'words', body.list),
)

learningReport.post<OfStudent & { list: number[] }>('/findBookDetailsForSentence', ({ parent, body }) =>
  bookReviewsOf(pupilOf(parent, body.studentId), 'sentences', body.list),
)
