import { expect, test } from 'vitest'
import { fromParameter, listFromParameter, toParameter } from './parameters'

test('a list with signs of an address in it comes through whole', () => {
  const list = [{ text: 'width:100% & a=b?#' }]
  expect(listFromParameter(toParameter(list))).toEqual(list)
})

test.each([undefined, '', '%E0%A4%A', '{"a":1}', '[null,3]'])('%s is no list of records', (text) =>
  expect(listFromParameter(text)).toEqual([]),
)

test.each([
  ['17', 17],
  ['%22a1%22', 'a1'],
  ['word', 'word'],
  ['%', '%'],
])('the id %s', (text, id) => expect(fromParameter(text)).toBe(id))
