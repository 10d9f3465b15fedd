/*
 * Checks the list of covers, the handover of tapped goods through the storage, and the choice of a
 * message for a failed exchange.
 */
import { expect, test, vi } from 'vitest'
import type { ShopGoods } from '@/api/shop'
import { getStored, store } from '@/phone/storage'
import { coversOf, handOverGoods, takeGoods } from './goods'
import { failureMessageOf } from './refusal'

// Blank parts are dropped before the limit of 5 applies, so the second case ends at e, not d.
test.each([
  ['a, b', ['a', 'b']],
  ['a,,b,c,d,e,f,g', ['a', 'b', 'c', 'd', 'e']],
  [' , ', [expect.stringContaining('goods-1.png')]],
])('the covers of %j', (cover, covers) => expect(coversOf({ cover })).toEqual(covers))

test('takeGoods returns the stored goods only once', () => {
  handOverGoods({ id: 3, title: '铅笔', price: 40 } as ShopGoods)
  expect(takeGoods()).toMatchObject({ id: 3, title: '铅笔', price: 40 })
  expect(takeGoods()).toBeUndefined()
})

// 'null' is valid JSON, but reading its price throws. Both texts therefore end in the catch,
// before the removal.
test.each(['{broken', 'null'])('takeGoods ignores %s, and leaves it in the storage', (text) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  store('SHOP_GOODS_DETAIL', text)
  expect(takeGoods()).toBeUndefined()
  expect(getStored('SHOP_GOODS_DETAIL')).toBe(text)
  warn.mockRestore()
})

// A text in the inner msg decides, even if empty; otherwise the first non-empty text of data, msg
// and message does.
test.each([
  [{ data: '库存不足', msg: '失败' }, '库存不足'],
  [{ data: '', msg: '学币不足', message: '失败' }, '学币不足'],
  [{ data: null, msg: '', message: '失败' }, '失败'],
  [{ statusCode: 401, data: { msg: '用户未登录' } }, '用户未登录'],
  [{ statusCode: 500, data: { msg: '' } }, '兑换失败，请稍后重试~'],
  [{ errMsg: 'request:fail' }, '兑换失败，请稍后重试'],
  [undefined, '兑换失败，请稍后重试'],
])('the message for the rejection %j is %s', (rejection, message) => expect(failureMessageOf(rejection)).toBe(message))
