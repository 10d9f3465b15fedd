/*
 * Checks how progress moves between its own entry and that of finished work, and which sign-in
 * finds which entries. `storeProgress` writes progress, `finish` takes it into an errand through
 * `addErrand`, and `recordRefusal` hands it back. The tests share one storage, emptied before each
 * of them, and switch parents by overwriting the stored user.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/phone/storage'
import {
  addErrand,
  claimEntries,
  pendingErrands,
  progressEntries,
  recordRefusal,
  removeOldEntries,
  storeProgress,
  unsentProgress,
  workIdOf,
} from './journal'

const LEVEL = workIdOf({ url: '/save' }, 7)
const finish = () => addErrand({ name: '提交', request: { url: '/finish' }, kind: 'work', workId: LEVEL })
const signIn = (id?: number) => store('user', id && { id })

beforeEach(() => {
  localStorage.clear()
  signIn(1)
})

test('the entries of a parent are not found while another one is signed in, but they stay', () => {
  storeProgress(LEVEL, 'mine')
  finish()
  storeProgress(LEVEL, 'the next round')
  for (const other of [undefined, 2]) {
    signIn(other)
    expect([unsentProgress(LEVEL), pendingErrands()]).toEqual([undefined, []])
    // Lands under another storage key, as the key of progress begins with its owner, so the first
    // parent's progress is not overwritten.
    storeProgress(LEVEL, 'not mine')
  }
  signIn(1)
  expect([unsentProgress(LEVEL), pendingErrands().length]).toEqual(['the next round', 1])
})

test.each([
  ['stored again', { built: 2 }, undefined, { built: 2 }],
  ['dropped if the child has begun again', { built: 2 }, { built: 1 }, { built: 1 }],
  ['added to the newer progress if it is a number of seconds', 50, 20, 70],
])('the progress of refused work is %s', (_, before, since, left) => {
  // Numbers are stored as sums: in the last row the errand takes 50, 20 more are stored, and the
  // refusal adds them up to 70.
  const keep = (state: unknown) => storeProgress(LEVEL, state, 1, typeof state === 'number')
  keep(before)
  const finished = finish()
  expect(unsentProgress(LEVEL)).toBeUndefined()
  if (since) keep(since)
  recordRefusal(finished)
  expect([unsentProgress(LEVEL), pendingErrands()]).toEqual([left, []])
})

test('when the seconds of several refused rounds were added up, the next try takes only its own', () => {
  storeProgress(LEVEL, 54, 1, true)
  expect(addErrand({ name: '提交', request: { url: '/finish' }, kind: 'work', workId: LEVEL, state: 30 }).state).toBe(30)
  expect(unsentProgress(LEVEL)).toBe(24)
})

test.each([
  [[null]],
  [null],
  7,
  'x',
  {},
  { request: null },
  { parentId: 1, workId: 'a' },
  { parentId: 1, writtenAt: 1, request: { url: 1 } },
])('a damaged entry (%j) is ignored', (damaged) => {
  const { key } = finish()
  // The prefix matters: without it, `readEntries` would skip the key and the damaged value would
  // never be read.
  store('JOURNAL x', damaged)
  removeOldEntries()
  claimEntries()
  expect([pendingErrands().map((entry) => entry.key), progressEntries()]).toEqual([[key], []])
})

test('the progress of refused work is dropped if the child has finished the same work again since', () => {
  storeProgress(LEVEL, 'older')
  const first = finish()
  storeProgress(LEVEL, 'newer')
  // Takes 'newer' with it, so no progress is left to show that the child went on. Only the higher
  // `position` of this second errand tells `recordRefusal` to drop 'older'.
  finish()
  recordRefusal(first)
  expect(unsentProgress(LEVEL)).toBeUndefined()
})

test('entries written before the profile has loaded belong to the parent of that sign-in', () => {
  signIn()
  store('accessTokenExpireTime', 7)
  finish()
  storeProgress('/save 8', 'begun')
  store('accessTokenExpireTime', 8)
  signIn(2)
  // Claims nothing, because the entries carry the id of the earlier sign-in.
  claimEntries()
  expect(pendingErrands()).toEqual([])
  store('accessTokenExpireTime', 7)
  signIn(1)
  claimEntries()
  expect([pendingErrands().length, unsentProgress('/save 8')]).toEqual([1, 'begun'])
})

test.each([undefined, 7])('until the profile has loaded, the entries of another sign-in (%s) are not found', (earlier) => {
  signIn()
  store('accessTokenExpireTime', earlier)
  finish()
  storeProgress(LEVEL, 'not mine')
  store('accessTokenExpireTime', 8)
  expect([pendingErrands(), progressEntries(), unsentProgress(LEVEL)]).toEqual([[], [], undefined])
})

test("entries stay in order when the phone's clock was set back", () => {
  // The second errand is written an hour "earlier", but gets the first one's position plus 1, and
  // so still sorts after it.
  const keys = [Date.now(), Date.now() - 3600_000].map((now) => {
    vi.setSystemTime(now)
    return finish().key
  })
  vi.useRealTimers()
  expect(pendingErrands().map(({ key }) => key)).toEqual(keys)
})
