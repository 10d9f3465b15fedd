/*
 * Checks how the app reads two kinds of loose data: the stored user record and the server's answer
 * about updates. Both network modules are mocked, while the storage is real, so each test starts
 * by clearing it and resetting the mocks.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { httpGet } from '@/http/http'
import { request } from '@/phone/request'
import { store } from '@/phone/storage'
import { requestUpdateInfo } from './config'
import { getSignStatus } from './parent'
import { getCachedParentId, getCachedUserId } from './student'

vi.mock('@/http/http')
vi.mock('@/phone/request')

beforeEach(() => {
  localStorage.clear()
  vi.resetAllMocks()
})

// `userId` wins over `id`, and `parentId` falls back to the user: `{ id: '8' }` gives the number 8
// for both. A user of -1 counts as none.
test.each([
  [{ userId: 7, id: 8, parentId: 9 }, 7, 9],
  [{ id: '8' }, 8, 8],
  [{ userId: -1 }, undefined, undefined],
  [undefined, undefined, undefined],
])('of the stored record %o the app takes user %s and parent %s', async (userInfo, userId, parentId) => {
  store('user', JSON.stringify({ userInfo }))
  expect([getCachedUserId(), getCachedParentId()]).toEqual([userId, parentId])
  void getSignStatus()
  // Without a parent, the second argument is `undefined` and not an object with an empty field.
  expect(httpGet).toHaveBeenCalledWith('/parent/getSignStatus', parentId && { parentId })
})

// Only the number 0 as code together with `update: true` makes an offer. Bodies that aren't
// objects must give `undefined` instead of throwing.
test.each([
  [
    { code: 0, data: { update: true, force: true } },
    { update: true, force: true },
  ],
  [{ code: 0, data: { update: false } }, undefined],
  [{ code: '0', data: { update: true } }, undefined],
  [{ code: 200, data: { update: true } }, undefined],
  ['<html>', undefined],
  [null, undefined],
])('the answer %o offers %o', async (data, offer) => {
  vi.mocked(request).mockResolvedValue({ statusCode: 200, header: {}, data })
  expect(await requestUpdateInfo('1.0.6')).toEqual(offer)
})
