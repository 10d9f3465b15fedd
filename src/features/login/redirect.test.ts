/*
 * Checks which page opens after the sign-in if the redirect is missing, encoded, broken or the
 * login page itself.
 */
import { expect, test } from 'vitest'
import { normalizeRedirectUrl } from './redirect'

const HOME = '/pages/index/index'

test.each([
  [undefined, HOME],
  ['', HOME],
  ['pages/me/me', '/pages/me/me'],
  ['%2Fpkg-extra%2Fwallet%2Findex%3Ftab%3D%252Fa', '/pkg-extra/wallet/index?tab=%2Fa'],
  [encodeURIComponent(encodeURIComponent('/pages/me/me')), '/pages/me/me'],
  ['/pages/login/index?redirect=%2Fpages%2Fme%2Fme', HOME],
  ['pages/login/index', HOME],
  ['/pages/login/indexes', '/pages/login/indexes'],
  ['%zz', HOME],
  ['%2Fpages%2Fme%', HOME],
])('%s leads to %s', (redirect, target) => {
  expect(normalizeRedirectUrl(redirect)).toBe(target)
  // Normalizing a result again must not change it: the value in `?tab=%2Fa` has to stay encoded.
  expect(normalizeRedirectUrl(normalizeRedirectUrl(redirect))).toBe(target)
})
