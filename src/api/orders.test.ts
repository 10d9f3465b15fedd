/*
 * Checks, against a mocked HTTP module, when the page-by-page search for a course order stops, and
 * how a single status is sent.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { httpPost } from '@/http/http'
import { getCourseGoodsOrderById, selectGoodsOrders } from './orders'
import type { PageQuery } from './records'

vi.mock('@/http/http')

beforeEach(() => void vi.resetAllMocks())

test.each([
  [0, 3, null, 0],
  [2, 3, { id: 2 }, 2],
  [9, 3, null, 3],
  [9, undefined, null, 1],
  [21, 30, null, 20],
])('the search for order %i in %s pages gives %j after %i requests', async (id, totalPage, found, requests) => {
  // Each page holds one order whose id is the page number, so order 2 takes two requests, while 21
  // lies beyond the limit of 20 pages.
  vi.mocked(httpPost).mockImplementation(async (_, body) => ({ list: [{ id: (body as PageQuery).pageNum }], totalPage }))
  expect(await getCourseGoodsOrderById(id)).toEqual(found)
  expect(httpPost).toHaveBeenCalledTimes(requests)
})

test('a single status is sent as a list', async () => {
  await selectGoodsOrders({ statusList: 0, pageNum: 1, pageSize: 10 })
  expect(httpPost).toHaveBeenCalledWith(expect.any(String), { statusList: [0], pageNum: 1, pageSize: 10 })
})
