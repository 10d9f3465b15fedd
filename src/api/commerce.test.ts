/*
 * Checks what API functions send and what they make of the answers, without a network. `request`
 * is mocked, so the wrappers above it run for real: a test sets a reply, calls a function, then
 * looks at the arguments that reached `request` or at the returned value. The first two tests call
 * pure functions and need no reply.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { request } from '@/phone/request'
import { getCourseCategory, getCourseGoods, getCourseGoodsSpecList, getExperienceTimeList, normalizeCourseGoodsInfo } from './goods'
import { getClassHourNum } from './group'
import { getUnfilledExperienceCourseOrders } from './parent'
import { createPointsTransfer } from './points'
import { createCourseGoodsLink, createOpenLinkApp } from './qrCodes'
import { getBankInfo } from './realName'
import { selectGoods } from './shop'
import { bindOpenId } from './yeePay'

vi.mock('@/phone/request')

/**
 * `data` is the whole response body, so a test adds the envelope with `code: 0` itself where one
 * is expected.
 */
const replyWith = (data: unknown) => vi.mocked(request).mockResolvedValue({ statusCode: 200, header: {}, data })
const PAGE = { pageNum: 1, pageSize: 10 }

// Also forgets recorded calls; otherwise `mock.calls[0]` below would be an earlier row's request.
beforeEach(() => void vi.resetAllMocks())

// Only null or undefined falls back to the product's field: `infoId` 0 wins over `id` 3, but
// `infoStatus` null yields to `status` 1.
test.each([
  [
    { infoId: 7, id: 3, infoStatus: 0, status: 1 },
    { id: 7, status: 0 },
  ],
  [
    { infoId: 0, id: 3, infoStatus: null, status: 1 },
    { id: 0, status: 1 },
  ],
  [
    { price: 'free', vipPrice: '80', smallNum: 2.7, subjectId: null },
    { price: 0, vipPrice: 80, smallNum: 2.7, subjectId: 0 },
  ],
  [
    { smallNum: -1, subjectName: null },
    { smallNum: 1, subjectName: '' },
  ],
])('the variant %j reads %j, also a second time', (listed, expected) => {
  const spec = normalizeCourseGoodsInfo(listed)
  expect(spec).toMatchObject(expected)
  // The result has no `infoId` or `infoStatus`, so a second pass reads its own `id` and `status`.
  expect(normalizeCourseGoodsInfo(spec)).toEqual(spec)
})

test('the other list of specifications counts only while the first is empty', () => {
  const courseGoodsInfoVOList = [{ id: 1 }, { id: 2 }]
  expect(getCourseGoodsSpecList({ courseGoodsInfoList: [], courseGoodsInfoVOList })).toHaveLength(2)
  expect(getCourseGoodsSpecList({ courseGoodsInfoList: [{ id: 3 }], courseGoodsInfoVOList })).toMatchObject([{ id: 3 }])
})

// The spread lets the extra `name` past the type check, to show that it isn't sent.
test.each([
  [() => getCourseGoods({ ...PAGE, goodsId: 0, courseCategoryId: null }), { data: { ...PAGE, status: 0 } }],
  [() => selectGoods(PAGE), { data: { ...PAGE, goodsType: null, isFine: 1 } }],
  [() => getBankInfo({ bankName: '杭州', pageNum: 2 }), { query: { ...PAGE, pageNum: 2, bankName: '杭州' } }],
  [() => getClassHourNum({ phone: '1', parentId: 12, ...{ name: '小明' } }), { query: { phone: '1', parentId: '12' } }],
  [() => createPointsTransfer({ points: '5', payPassword: 'x' }), { query: { points: '5', payPassword: 'x' } }],
  [() => bindOpenId('a&b'), { query: { openCode: 'a&b' } }],
])('request %# carries %j', async (send, expected) => {
  replyWith({ code: 0 })
  await send()
  const { data, query } = vi.mocked(request).mock.calls[0]![0]
  // `toEqual` ignores undefined properties, so a row that lists only `data` also demands that
  // `query` is undefined.
  expect({ data, query }).toEqual(expected)
})

test.each([
  [getCourseCategory, {}, []],
  [getExperienceTimeList, { list: [{ id: 1 }] }, [{ id: 1 }]],
  [getExperienceTimeList, {}, []],
  [getUnfilledExperienceCourseOrders, [12, ' 13 ', ''], ['12', '13']],
  [() => getCourseGoods(PAGE), { total: 0 }, { total: 0, list: [] }],
])('answer %# is made a list', async (ask, data, expected) => {
  replyWith({ code: 0, data })
  expect(await ask()).toEqual(expected)
})

// JSON text is unwrapped for `createCourseGoodsLink` but returned unchanged by
// `createOpenLinkApp`.
test.each([
  [createCourseGoodsLink, 'iVBOR', 'iVBOR'],
  [createCourseGoodsLink, '{"code":200,"data":"iVBOR"}', 'iVBOR'],
  [createCourseGoodsLink, '{"base64":"iVBOR"}', 'iVBOR'],
  [createOpenLinkApp, '{"data":"iVBOR"}', '{"data":"iVBOR"}'],
  [createOpenLinkApp, { qrCodeBase64: 'iVBOR' }, 'iVBOR'],
  [createOpenLinkApp, undefined, ''],
])('QR answer %#', async (ask, body, expected) => {
  replyWith(body)
  expect(await ask()).toBe(expected)
})
