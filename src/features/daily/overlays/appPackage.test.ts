/*
 * Checks the pure helpers of the app update: comparing versions, telling patches from whole
 * packages, and cleaning and building addresses.
 */
import { expect, test } from 'vitest'
import { compareVersion, isPatch, packageUrl, sanitizeUrl } from './appPackage'

// Parts are compared as numbers, so 10 is above 9. Missing or unreadable parts count as 0: '1.x.1'
// becomes 1.0.1, which is above 1.0.
test.each([
  ['1.0.7', '1.0.6', 1],
  ['1.0.6', '1.0.6', 0],
  ['1.0.5', '1.0.6', -1],
  ['1.0.10', '1.0.9', 1],
  ['1.1', '1.0.9', 1],
  ['1.0', '1.0.0', 0],
  ['1.x.1', '1.0', 1],
])('version %s against %s is %i', (first, second, result) => {
  expect(compareVersion(first, second)).toBe(result)
})

test.each([
  ['https://files/a.WGT', true],
  ['https://files/a.wgt?v=2', false],
  ['https://files/a.apk', false],
])('%s is a patch: %s', (url, patch) => {
  expect(isPatch(url)).toBe(patch)
})

// Only the ends are stripped, so the space inside "a b.apk" stays.
test.each([
  [' `"https://files/a b.apk" ` ', 'https://files/a b.apk'],
  [' `\'" ', ''],
  [undefined, ''],
])('address %j is cleaned to %j', (url, clean) => {
  expect(sanitizeUrl(url)).toBe(clean)
})

test('the address is empty if the newest version has no package', () => {
  const address = (installationPackageAddress: string) =>
    packageUrl({ configCode: '9.0.0', installationPackageAddress, classroomVideoSwitch: true })
  // Only the end is compared, because the host is added by `getStaticFileUrl`.
  expect(address('packages/a.wgt')).toMatch(/\/files\/packages\/a\.wgt$/)
  expect(address('')).toBe('')
})
