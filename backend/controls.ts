import { Hono } from 'hono'
import { battleControls } from './battle'
import { newDemoParent, newDemoShareholder } from './demo'
import { changeCourse } from './rules/courses/catalogue'
import { signIn } from './sessions'
import { newParent, parentWithId, state, type Parent } from './state'
import { speechControls } from './speech'
import { accountControls } from './updates'

/** What browser tests may do to the back-end. Served with `--test` only. */
export const controls = new Hono()
controls.route('/speech', speechControls)
controls.route('/battle', battleControls)
controls.route('/account', accountControls)

/** Signs `phone` in, opening the account if need be, with whatever of it the test sets. With `demo` it has a demo account's past. */
controls.post('/parent', async (context) => {
  const { phone, demo, ...given } = await context.req.json<Partial<Parent> & { phone: string; demo?: boolean | 'shareholder' }>()
  const open = demo === 'shareholder' ? newDemoShareholder : demo ? newDemoParent : newParent
  const parent = state.parents.find((known) => known.phone === phone) ?? open(phone)
  Object.assign(parent, given, { profile: { ...parent.profile, ...given.profile } })
  return context.json({ id: parent.id, payments: parent.payments, ...signIn(parent) })
})

/** One parent finds a course changed that they may have seen before: `{ parentId, courseId, cents: 19_90 }`, or `offSale: true`. */
controls.post('/course', async (context) => {
  type Change = Parameters<typeof changeCourse>[2]
  const { parentId, courseId, ...change } = await context.req.json<Change & { parentId: number; courseId: number }>()
  changeCourse(parentWithId(parentId)!, courseId, change)
  return context.json({})
})
