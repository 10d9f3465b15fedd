import { expect, test } from 'vitest'
import { parseUrl } from '@/phone/routes'
import { fromParameter, listFromParameter, toParameter } from './parameters'

test('a list with signs of an address in it comes through whole', () => {
  const list = [{ text: 'width:100% & a=b?#' }]
  expect(listFromParameter(parseUrl(`?data=${toParameter(list)}`).query.data)).toEqual(list)
})

test.each([undefined, '', '[{', '{"a":1}', '[null,3]'])('%s is no list of records', (text) => expect(listFromParameter(text)).toEqual([]))

test.each([
  ['17', 17],
  ['"a1"', 'a1'],
  ['word', 'word'],
  ['%', '%'],
])('the id %s', (text, id) => expect(fromParameter(text)).toBe(id))
