/*
 * Checks that an emoji counts as one character and is not cut in half.
 */
import { expect, it } from 'vitest'
import { truncateNickname } from './players'

it.each([
  ['小满妈妈', 3, '小满...'],
  ['小橙子', 3, '小橙子'],
  ['熊🐻🐻熊', 3, '熊🐻...'],
  [undefined, 5, ''],
])('%s with at most %i characters shows as "%s"', (name, maxLength, shown) => expect(truncateNickname(name, maxLength)).toBe(shown))
