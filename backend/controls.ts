import { Hono } from 'hono'
import { battleControls } from './battle'
import { newDemoParent, newDemoShareholder } from './demo'
import { changeCourse } from './rules/courses/catalogue'
import { signIn } from './sessions'
import { newParent, parentWithId, state, type Parent } from './state'
import { speechControls } from './speech'
import { accountControls } from './updates'

/** Endpoints under /test with which browser tests prepare the back-end. They exist only when it was started with `--test`. */
export const controls = new Hono()
controls.route('/speech', speechControls)
controls.route('/battle', battleControls)
controls.route('/account', accountControls)

/**
 * Signs in the parent with this phone number. A new account is created if there is none; `demo` fills it with demo data. The
 * other fields of the body overwrite those of the parent.
 */
controls.post('/parent', async (context) => {
  const { phone, demo, ...fields } = await context.req.json<Partial<Parent> & { phone: string; demo?: boolean | 'shareholder' }>()
  const createParent = demo === 'shareholder' ? newDemoShareholder : demo ? newDemoParent : newParent
  const parent = state.parents.find((existing) => existing.phone === phone) ?? createParent(phone)
  Object.assign(parent, fields, { profile: { ...parent.profile, ...fields.profile } })
  return context.json({ id: parent.id, payments: parent.payments, ...signIn(parent) })
})

/** Changes the price of a course for one parent, `{ parentId, courseId, cents: 19_90 }`, or takes it off sale, `offSale: true`. */
controls.post('/course', async (context) => {
  type Change = Parameters<typeof changeCourse>[2]
  const { parentId, courseId, ...change } = await context.req.json<Change & { parentId: number; courseId: number }>()
  changeCourse(parentWithId(parentId)!, courseId, change)
  return context.json({})
})
