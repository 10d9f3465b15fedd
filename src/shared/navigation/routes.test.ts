/*
 * Checks how an address is split into path and decoded values.
 */
import { expect, test } from 'vitest'
import { currRoute, parseUrlToObj } from './routes'

// In `/p?a=1=2?b=3`, the part after the second "?" is dropped, and the value ends at its "=".
test.each([
  ['/pages/a/b', '/pages/a/b', {}],
  ['/p?x=%252F&x2=a%2Fb', '/p', { x: '/', x2: 'a%2Fb' }],
  ['/p?a=1&a=2&', '/p', { a: '2' }],
  ['/p?a=1=2?b=3', '/p', { a: '1' }],
  ['/p?a=%zz&b=1', '/p', { a: '%zz', b: '1' }],
  ['', '', {}],
])('%s is taken apart', (url, path, query) => expect(parseUrlToObj(url)).toEqual({ path, query }))

test('without an open page the route is empty', () => expect(currRoute()).toEqual({ path: '', query: {} }))
