/*
 * Sends values through a page address and back, and feeds the readers damaged text, which must not
 * make them throw.
 */
import { expect, test } from 'vitest'
import { parseUrl } from '@/phone/routes'
import { fromParameter, listFromParameter, toParameter } from './parameters'

test('a list with characters such as "&" and "#" can be passed in an address', () => {
  const list = [{ text: 'width:100% & a=b?#' }]
  expect(listFromParameter(parseUrl(`?data=${toParameter(list)}`).query.data)).toEqual(list)
})

// `[null,3]` is a valid list, but neither entry is an object, so nothing is left.
test.each([undefined, '', '[{', '{"a":1}', '[null,3]'])('%s contains no records', (text) => expect(listFromParameter(text)).toEqual([]))

test.each([
  ['17', 17],
  ['"a1"', 'a1'],
  ['word', 'word'],
  ['%', '%'],
])('reads the id %s', (text, id) => expect(fromParameter(text)).toBe(id))
