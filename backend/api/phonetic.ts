/*
 * Serves the phonetic chart and the words related to it, and takes in the scores of a lesson.
 * Scores can be saved along the way, while the final submission also carries the time used and
 * answers with what `storeLesson` returns.
 */
import type { PhoneticScores } from '@/api/phonetic'
import { EndpointGroup } from '../endpointGroup'
import { chartOf, lessonResult, relatedWords, saveScores, storeLesson } from '../rules/phonetics'

export const phonetic = new EndpointGroup('/phonetic')

// The address for files is built from the origin of the request, so it fits the host the app has
// called.
phonetic.get('/selectPhoneticAll', ({ parent, context }) => chartOf(parent, `${new URL(context.req.url).origin}/files`))
phonetic.get('/selectWordByIds', ({ query }) => relatedWords(query.wordIds))
// `void` drops what the rule returns, so the app gets no data back here.
phonetic.post<PhoneticScores>('/phoneticSubmitStudyOut', ({ parent, body }) => void saveScores(parent, body))
phonetic.postOnce<PhoneticScores & { useTime: number }>('/phoneticSubmit', ({ parent, body }) => storeLesson(parent, body))

// For guests, too: the app shares links to results.
phonetic.guest.get('/selectPhoneticLog', ({ query }) => lessonResult(query.userId, query.phoneticId))
