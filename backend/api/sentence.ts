import type { SentenceProgress, SentenceSubmit } from '@/api/sentence'
import { Group, paged } from '../group'
import { bookOf } from '../rules/progress'
import { finishSentenceLevel, keepRound, sentenceLevelsOf, sentenceListOf, sentenceTextOf } from '../rules/sentences/levels'

export const sentence = new Group('/wordGroupRecord')

sentence.get('/findUnitTestVO', ({ parent, query }) => paged(sentenceLevelsOf(parent, bookOf(query.bookId)), query))

sentence.get('/findTextSentenceList', ({ parent, query }) => sentenceListOf(parent, sentenceTextOf(query.bookId, query.unitId)))

sentence.post<SentenceProgress>('/syncSubmitStudyOut', ({ parent, body }) =>
  keepRound(parent, sentenceTextOf(body.bookId, body.syncTextUnitId), body.list, body.useTime),
)

sentence.once<SentenceSubmit>('/conjunctionsSubmit', ({ parent, body }) =>
  finishSentenceLevel(parent, sentenceTextOf(body.bookId, body.syncTextUnitId), body),
)
