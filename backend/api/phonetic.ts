import type { PhoneticScores } from '@/api/phonetic'
import { Group } from '../group'
import { chartOf, keepScores, lessonResult, relatedWords, storeLesson } from '../rules/phonetics'

export const phonetic = new Group('/phonetic')

phonetic.get('/selectPhoneticAll', ({ parent, context }) => chartOf(parent, `${new URL(context.req.url).origin}/files`))
phonetic.get('/selectWordByIds', ({ query }) => relatedWords(query.wordIds))
phonetic.post<PhoneticScores>('/phoneticSubmitStudyOut', ({ parent, body }) => void keepScores(parent, body))
phonetic.once<PhoneticScores & { useTime: number }>('/phoneticSubmit', ({ parent, body }) => storeLesson(parent, body))

// A shared link opens for anyone.
phonetic.guest.get('/selectPhoneticLog', ({ query }) => lessonResult(query.userId, query.phoneticId))
