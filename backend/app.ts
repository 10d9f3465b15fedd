import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { parent } from './api/parent'
import { media } from './media'

const groups = [parent]

/** The whole back-end as one handler: the API, the pictures and the sounds. */
export const backend = new Hono()
backend.use(cors())
for (const { path, routes } of groups) backend.route(`/oku-api${path}`, routes)
backend.route('/', media)
