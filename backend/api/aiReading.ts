/*
 * Connects the requests for AI reading articles with the reading rules. Most handlers first look
 * up the article with articleOf and pass it on with the signed-in parent, so the rules work with
 * an article instead of an id. The article list and the wrong questions are filtered by the body,
 * which also says which page to return.
 */
import type { AiArticleQuery, AiQuizSubmit, WrongQuestionQuery } from '@/api/aiReading'
import { EndpointGroup, paged } from '../endpointGroup'
import { wordRecord } from '../rules/lesson'
import { articleOf, articleRecord, articlesIn } from '../rules/reading/articles'
import { finishFollowReading, finishQuiz, readQuiz } from '../rules/reading/exercises'
import { deleteTranslation, savedTranslation, saveTranslations } from '../rules/reading/translations'
import { printWorksheet } from '../rules/reading/worksheet'
import { wrongQuestionsOf } from '../rules/reading/wrongQuestions'

export const aiReading = new EndpointGroup('/aiReading')

aiReading.post<AiArticleQuery>('/getAiReadingArticles', ({ body }) => paged(articlesIn(body), body))

aiReading.get('/getAiQuestion', ({ parent, query }) => articleRecord(parent, articleOf(query.id)))

aiReading.get('/getAiWordByReadingId', ({ query }) => articleOf(query.id).words.map((word) => wordRecord(word)))

aiReading.get('/aiQuestionPdf', ({ query }) => printWorksheet(articleOf(query.id)))

// The arguments are evaluated from left to right: the article is looked up, then the answers are
// read, and only then does finishQuiz begin. An error in either leaves the parent untouched.
aiReading.postOnce<AiQuizSubmit>('/aiQuestionSubmit', ({ parent, body }) => finishQuiz(parent, articleOf(body.aiReadingId), readQuiz(body)))

aiReading.post<WrongQuestionQuery>('/searchAiWrongQuestionPage', ({ parent, body }) => paged(wrongQuestionsOf(parent, body), body))

// `num` is whatever the phone claims and must not decide the coins.
aiReading.postOnce<{ aiReadingId: unknown; num: unknown; useTime: number }>('/aiSentenceReadIngSubmit', ({ parent, body }) =>
  finishFollowReading(parent, articleOf(body.aiReadingId), body),
)

// No article is looked up here, because each row of the body names its own article and sentence.
aiReading.post('/aiSentenceTranslateOut', ({ parent, body }) => saveTranslations(parent, body))

aiReading.get('/selectAiSentenceLog/:id', ({ parent, id }) => savedTranslation(parent, articleOf(id)))

aiReading.delete('/aiSentenceDeleteLog/:id', ({ parent, id }) => deleteTranslation(parent, articleOf(id)))
