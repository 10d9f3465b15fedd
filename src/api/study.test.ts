/*
 * Checks the queries that three study requests send and the replies they accept. The HTTP layer
 * and the phone's request are mocked, so nothing reaches a server.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { httpGet } from '@/http/http'
import { request } from '@/phone/request'
import { store } from '@/phone/storage'
import { findStudyToDay } from './studyCentre'
import { exportWordPdf, findBookUnitWordGroup } from './wordGroupRecord'

vi.mock('@/http/http')
vi.mock('@/phone/request')

// The second test needs empty storage, because its first call must find no user.
beforeEach(() => {
  localStorage.clear()
  vi.resetAllMocks()
})

// Each row spoils one field of a valid query: an id as text, a page below 1, a fractional size.
test.each([
  ['bookId', '4101'],
  ['pageNum', 0],
  ['pageSize', 7.5],
])('levels are not asked for with %s %o', async (field, value) => {
  const query = { bookId: 4101, pageNum: 1, pageSize: 9999 }
  await expect(findBookUnitWordGroup({ ...query, [field]: value })).rejects.toThrow('查询书本单词组参数无效')
  expect(httpGet).not.toHaveBeenCalled()
  // The unspoiled query passes, so the replaced field alone caused the rejection.
  await findBookUnitWordGroup(query)
  expect(httpGet).toHaveBeenCalledWith('/wordGroupRecord/findBookUnitWordGroup', query)
})

test("today's figures are those of the named user, else of the signed-in one", () => {
  void findStudyToDay()
  store('user', JSON.stringify({ userInfo: { userId: 7 } }))
  void findStudyToDay()
  void findStudyToDay(8)
  // Compares only the second argument of each call, in call order.
  expect(vi.mocked(httpGet).mock.calls.map(([, query]) => query)).toEqual([undefined, { userId: 7 }, { userId: 8 }])
})

test('only a reply of status 200 is a word list to print', async () => {
  const choice = { bookId: 1, unitId: 2, showWord: true, showPhonetic: true, showParaphrase: false }
  const reply = { statusCode: 200, header: {}, data: new ArrayBuffer(3) }
  vi.mocked(request).mockResolvedValueOnce(reply)
  expect(await exportWordPdf(choice)).toBe(reply.data)
  // 204 is also a success code, so this shows that the whole 2xx range isn't accepted.
  vi.mocked(request).mockResolvedValueOnce({ ...reply, statusCode: 204 })
  await expect(exportWordPdf(choice)).rejects.toMatchObject({ statusCode: 204 })
})
