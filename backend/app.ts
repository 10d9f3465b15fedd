/*
 * Assembles the backend from its endpoint groups, the app packages and the media files. A request
 * to the API passes CORS, the origin check and the body limit before it reaches its group, and
 * gets a header on the way back. Hono runs handlers in the order in which they are registered, so
 * the middleware has to stay above the routes.
 */
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { ACCEPT_KEY_HEADER } from '@/http/idempotency'
import { addresses } from './api/addresses'
import { ai } from './api/ai'
import { aiReading } from './api/aiReading'
import { bookUnit } from './api/bookUnit'
import { commissions } from './api/commissions'
import { config, updates } from './api/config'
import { courseOrders } from './api/courseOrders'
import { daily } from './api/daily'
import { dictation } from './api/dictation'
import { dictionaryWord } from './api/dictionaryWord'
import { englishWordFeedback } from './api/englishWordFeedback'
import { experience } from './api/experience'
import { goods } from './api/goods'
import { invitations } from './api/invitations'
import { learningReport } from './api/learningReport'
import { news } from './api/news'
import { papers } from './api/papers'
import { parent } from './api/parent'
import { phonetic } from './api/phonetic'
import { pk } from './api/pk'
import { pkRoom } from './api/pkRoom'
import { points } from './api/points'
import { qrCodes } from './api/qrCodes'
import { rankings } from './api/rankings'
import { realName } from './api/realName'
import { regionBinding } from './api/regionBinding'
import { schedule } from './api/schedule'
import { security } from './api/security'
import { sensitiveWord } from './api/sensitiveWord'
import { sentence } from './api/sentence'
import { shop } from './api/shop'
import { sig } from './api/sig'
import { students } from './api/students'
import { studyCentre } from './api/studyCentre'
import { team } from './api/team'
import { unitTest } from './api/unitTest'
import { userWordGroupReview } from './api/userWordGroupReview'
import { videoAlbum } from './api/videoAlbum'
import { vocabTest } from './api/vocabTest'
import { wordGroupRecord } from './api/wordGroupRecord'
import { yeePay } from './api/yeePay'
import { limitBodies } from './body'
import { media } from './media'
import { APP_ORIGIN, ownOriginOnly } from './origin'
import { packages } from './updates'

/**
 * A group answers requests only once it is in this list. Groups may share a path, as
 * `wordGroupRecord` and `unitTest` do; if both declared the same endpoint, the earlier one would
 * answer.
 */
const endpointGroups = [
  parent,
  daily,
  students,
  addresses,
  invitations,
  goods,
  wordGroupRecord,
  bookUnit,
  userWordGroupReview,
  studyCentre,
  dictation,
  pk,
  ai,
  vocabTest,
  dictionaryWord,
  config,
  updates,
  sig,
  sensitiveWord,
  englishWordFeedback,
  unitTest,
  phonetic,
  sentence,
  aiReading,
  experience,
  pkRoom,
  yeePay,
  qrCodes,
  courseOrders,
  schedule,
  commissions,
  security,
  realName,
  points,
  team,
  shop,
  regionBinding,
  rankings,
  news,
  videoAlbum,
  papers,
  learningReport,
]

/** Answers all requests but those for the app itself: the API, pictures, sounds and other files. */
export const backend = new Hono()
// Without `APP_ORIGIN`, the empty list allows no other origin. Browsers hide unknown headers from
// scripts of another origin, so the accept-key header has to be exposed. A preflight reply may be
// cached for 7200 seconds, which is two hours. CORS comes first because it answers preflight
// requests itself.
backend.use('/oku-api/*', cors({ origin: APP_ORIGIN ?? [], exposeHeaders: [ACCEPT_KEY_HEADER], maxAge: 7200 }))
for (const api of ['/oku-api/*', '/test/*']) backend.use(api, ownOriginOnly, limitBodies)
// The header is set after `next`, when the reply of the endpoint exists. It is added to each API
// path, whichever group answers.
backend.use('/oku-api/*', async ({ header }, next) => {
  await next()
  header(ACCEPT_KEY_HEADER, '1')
})
for (const { path, routes } of endpointGroups) backend.route(`/oku-api${path}`, routes)
backend.route('/files/packages', packages)
// Mounted at the root, this could match any path, so it comes after the more specific routes.
backend.route('/', media)
