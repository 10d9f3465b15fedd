/*
 * Connects the sentence exercises to their rules. The handlers turn the book and unit ids of a
 * request into a book or a text, and the functions of the levels module do the rest. A learner
 * reads the levels and sentences first, then submits a round or finishes the level; finishing is
 * registered with `postOnce`, a round with plain `post`.
 */
import type { SentenceProgress, SentenceSubmit } from '@/api/sentence'
import { EndpointGroup, paged } from '../endpointGroup'
import { bookOf } from '../rules/progress'
import { finishSentenceLevel, saveRound, sentenceLevelsOf, sentenceListOf, sentenceTextOf } from '../rules/sentences/levels'

export const sentence = new EndpointGroup('/wordGroupRecord')

sentence.get('/findUnitTestVO', ({ parent, query }) => paged(sentenceLevelsOf(parent, bookOf(query.bookId)), query))

sentence.get('/findTextSentenceList', ({ parent, query }) => sentenceListOf(parent, sentenceTextOf(query.bookId, query.unitId)))

sentence.post<SentenceProgress>('/syncSubmitStudyOut', ({ parent, body }) =>
  saveRound(parent, sentenceTextOf(body.bookId, body.syncTextUnitId), body.list, body.useTime),
)

sentence.postOnce<SentenceSubmit>('/conjunctionsSubmit', ({ parent, body }) =>
  finishSentenceLevel(parent, sentenceTextOf(body.bookId, body.syncTextUnitId), body),
)
