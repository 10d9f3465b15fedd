import { beforeEach, expect, test, vi } from 'vitest'
import { store, storedKeys } from '@/phone/storage'
import { adoptEarlierWork } from './earlierVersion'
import { claim, clearOut, keepState, leftAt, open, openErrands, ownHalfDone, placeOf, refuse } from './journal'

const LEVEL = placeOf({ url: '/save' }, 7)
const finish = () => open({ name: '提交', request: { url: '/finish' }, kind: 'work', matter: LEVEL })
const signIn = (id?: number) => store('user', id && { id })

beforeEach(() => {
  localStorage.clear()
  signIn(1)
})

test('what one parent has left, another does not find, nor does it get lost', () => {
  keepState(LEVEL, 'mine')
  finish()
  keepState(LEVEL, 'the next round')
  for (const other of [undefined, 2]) {
    signIn(other)
    expect([leftAt(LEVEL), openErrands()]).toEqual([undefined, []])
    keepState(LEVEL, 'not mine')
  }
  signIn(1)
  expect([leftAt(LEVEL), openErrands().length]).toEqual(['the next round', 1])
})

test.each([
  ['half-done again', { built: 2 }, undefined, { built: 2 }],
  ['gone if it was begun anew', { built: 2 }, { built: 1 }, { built: 1 }],
  ['added, if it was seconds', 50, 20, 70],
])('refused work is %s', (_, before, since, left) => {
  const keep = (state: unknown) => keepState(LEVEL, state, 1, typeof state === 'number')
  keep(before)
  const finished = finish()
  expect(leftAt(LEVEL)).toBeUndefined()
  if (since) keep(since)
  refuse(finished)
  expect([leftAt(LEVEL), openErrands()]).toEqual([left, []])
})

test('of the seconds of several refused rounds, the next try takes only its own', () => {
  keepState(LEVEL, 54, 1, true)
  expect(open({ name: '提交', request: { url: '/finish' }, kind: 'work', matter: LEVEL, state: 30 }).state).toBe(30)
  expect(leftAt(LEVEL)).toBe(24)
})

test.each([[[null]], [null], 7, 'x', {}, { request: null }, { matter: 'a' }, { since: 1, request: { url: 1 } }])(
  'a damaged entry (%j) is none',
  (damaged) => {
    const { key } = finish()
    store('JOURNAL x', damaged)
    clearOut()
    claim()
    expect([openErrands().map((entry) => entry.key), ownHalfDone()]).toEqual([[key], []])
  },
)

test('refused work does not come after what was finished since', () => {
  keepState(LEVEL, 'older')
  const first = finish()
  keepState(LEVEL, 'newer')
  finish()
  refuse(first)
  expect(leftAt(LEVEL)).toBeUndefined()
})

test('work that was done while the profile of a sign-in was missing belongs to whoever it turns out to be', () => {
  signIn()
  store('accessTokenExpireTime', 7)
  finish()
  keepState('/save 8', 'begun')
  store('accessTokenExpireTime', 8)
  signIn(2)
  claim()
  expect(openErrands()).toEqual([])
  store('accessTokenExpireTime', 7)
  signIn(1)
  claim()
  expect([openErrands().length, leftAt('/save 8')]).toEqual([1, 'begun'])
})

test.each([undefined, 7])('whose profile is missing does not find what others have left without theirs (sign-in %s)', (earlier) => {
  signIn()
  store('accessTokenExpireTime', earlier)
  finish()
  keepState(LEVEL, 'not mine')
  store('accessTokenExpireTime', 8)
  expect([openErrands(), ownHalfDone(), leftAt(LEVEL)]).toEqual([[], [], undefined])
})

test('what was finished first stays first, also when the clock was set back', () => {
  const keys = [Date.now(), Date.now() - 3600_000].map((now) => {
    vi.setSystemTime(now)
    return finish().key
  })
  vi.useRealTimers()
  expect(openErrands().map(({ key }) => key)).toEqual(keys)
})

test.each([
  ['purchase', { asks: true }],
  ['purchase', { asks: false, orderId: 7 }],
  ['work', { asks: false, from: '' }],
  ['other', { asks: false }],
])('an entry of the first journals turns out to be of the kind "%s": %j', (kind, fields) => {
  store('JOURNAL k', { key: 'k', parent: 1, request: { url: '/pay' }, name: '支付', since: Date.now(), ...fields })
  adoptEarlierWork()
  expect(openErrands()).toMatchObject([{ key: 'k', kind }])
})

test('what an earlier version has left belongs to whoever is signed in when this one first starts', () => {
  const halfDone = { place: 'HALF_DONE /save 7', state: { built: 2 } }
  store('OPEN_ERRANDS', [{ key: 'k', request: { url: '/finish' }, asks: false, name: '提交', since: Date.now(), halfDone }])
  store('HALF_DONE /save 8', { built: 1 })
  store('branchReading_time_9', 125)
  signIn()
  adoptEarlierWork()
  signIn(1)
  adoptEarlierWork()
  expect(openErrands()).toMatchObject([{ key: 'k', parent: 1, matter: LEVEL, state: { built: 2 } }])
  expect([leftAt('/save 8'), leftAt('branchReading_time_9')]).toEqual([{ built: 1 }, 125])
  expect(storedKeys().filter((name) => !name.startsWith('JOURNAL'))).toEqual(['user'])
})
