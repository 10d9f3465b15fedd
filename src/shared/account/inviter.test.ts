/*
 * Follows an inviter's id from the parameters of a page through storage to the server, and checks
 * the sign-in test and the login address on the way. The API module is mocked, so the calls it
 * receives show what would be sent.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { addTemporaryUserRelation } from '@/api/parent'
import { getStored, store } from '@/phone/storage'
import {
  buildInviterLoginRedirect,
  captureInviterFromPageOptions,
  isUserLoggedInForInviter,
  tryBindTemporaryInviterRelation,
} from './inviter'

vi.mock('@/api/parent')

beforeEach(() => {
  localStorage.clear()
  // The reset must come before the spy, or it would undo the silenced `console.error`.
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

test.each([
  [{ inviterId: '123', scene: 'id=9' }, 123],
  [{ inviterId: '-1', scene: 'id=9' }, 9],
  [{ scene: '9' }, 9],
  [{ scene: '%zz' }, 0],
  [{ scene: 'id=x' }, 0],
  [{}, 0],
])('the inviter in the parameters %j is %i', (query, inviter) => {
  // An earlier inviter, 5, must survive parameters without a valid id.
  store('TEMP_INVITER_ID', 5)
  expect(captureInviterFromPageOptions(query)).toBe(inviter)
  expect(getStored('TEMP_INVITER_ID')).toBe(inviter || 5)
})

test.each([
  [{ userId: -1 }, false],
  [{ userId: -1, phone: ' ' }, false],
  [{ userId: 7 }, true],
  [{ userId: -1, id: 7 }, true],
  [{ mobile: '13900000000' }, true],
])('%j is signed in: %s', (user, signedIn) => expect(isUserLoggedInForInviter(user)).toBe(signedIn))

test('an inviter is sent to the server once, even if that fails, and not if they have invited themselves', async () => {
  const bind = async (inviter: number, parent = 7) => {
    store('TEMP_INVITER_ID', inviter)
    // The second call starts while the first awaits the server, so it must return false without a
    // request.
    const results = await Promise.all([tryBindTemporaryInviterRelation(parent), tryBindTemporaryInviterRelation(parent)])
    return [...results, getStored('TEMP_INVITER_ID')]
  }
  // Parent 7 has invited themselves: nothing is sent, and the id stays stored.
  expect(await bind(7)).toEqual([false, false, 7])
  expect(await bind(5)).toEqual([true, false, undefined])
  // The pair 5_7 is already marked, so the id is only removed.
  expect(await bind(5)).toEqual([false, false, undefined])
  expect(vi.mocked(addTemporaryUserRelation).mock.calls).toEqual([[{ ancestorId: 5, descendantId: 7 }]])

  vi.mocked(addTemporaryUserRelation).mockRejectedValueOnce({ errMsg: 'request:fail' })
  expect(await bind(6)).toEqual([false, false, undefined])
  // The failed pair 6_7 is not marked. Removing the inviter's id is what prevents another request.
  expect(getStored('INVITER_BIND_ATTEMPTED_KEYS')).toEqual(['5_7'])
})

test.each([
  ['pkg-extra/course-goods/detail?id=3', 5, '/pkg-extra/course-goods/detail?id=3&inviterId=5'],
  [undefined, 5, '/pages/elegance/elegance?inviterId=5'],
  [undefined, 0, '/pages/elegance/elegance'],
])('after a login from %s with the inviter %i, %s opens', (path, inviterId, back) =>
  expect(buildInviterLoginRedirect(path, inviterId)).toBe(`/pages/login/index?redirect=${encodeURIComponent(back)}`),
)
