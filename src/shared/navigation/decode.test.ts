/*
 * Checks that decoding repeats only while the text begins with "%", and that broken escapes stay
 * unchanged.
 */
import { expect, test } from 'vitest'
import { ensureDecodeURIComponent } from './decode'

test.each([
  ['%252Fa%252Fb', '/a/b'],
  ['a%2Fb', 'a%2Fb'],
  ['%', '%'],
  ['%zz', '%zz'],
  ['%25', '%'],
  ['%E4%BD%A0%2F', '你/'],
])('%s is decoded to %s', (text, decoded) => expect(ensureDecodeURIComponent(text)).toBe(decoded))
