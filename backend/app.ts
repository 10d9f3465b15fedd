import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { addresses } from './api/addresses'
import { ai } from './api/ai'
import { bookUnit } from './api/bookUnit'
import { config, updates } from './api/config'
import { daily } from './api/daily'
import { dictation } from './api/dictation'
import { dictionaryWord } from './api/dictionaryWord'
import { englishWordFeedback } from './api/englishWordFeedback'
import { goods } from './api/goods'
import { invitations } from './api/invitations'
import { parent } from './api/parent'
import { pk } from './api/pk'
import { sensitiveWord } from './api/sensitiveWord'
import { sig } from './api/sig'
import { students } from './api/students'
import { studyCentre } from './api/studyCentre'
import { userWordGroupReview } from './api/userWordGroupReview'
import { vocabTest } from './api/vocabTest'
import { wordGroupRecord } from './api/wordGroupRecord'
import { media } from './media'
import { packages } from './updates'

const groups = [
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
]

/** The whole back-end as one handler: the API, the pictures and the sounds. */
export const backend = new Hono()
backend.use(cors())
for (const { path, routes } of groups) backend.route(`/oku-api${path}`, routes)
backend.route('/files/packages', packages)
backend.route('/', media)
