/*
 * Checks how paths become addresses in the asset bucket. "static/" is dropped only in front of
 * "images/", so "static/a.png" keeps it.
 */
import { expect, test } from 'vitest'
import { AI_IMAGE_BASE, getOssDataUrl, getOssImageUrl, OSS_IMAGE_BASE } from './hosts'

test.each([
  ['/images/home/a.png', '/images/home/a.png'],
  ['../../static/images/home/a.png', '/images/home/a.png'],
  ['home/a.png', '/images/home/a.png'],
  ['static/a.png', '/images/static/a.png'],
])('the picture %s has the path %s', (path, expected) => expect(getOssImageUrl(path)).toBe(OSS_IMAGE_BASE + expected))

test('files are in the root of the bucket; full addresses are unchanged; anything else has no address', () => {
  // Leading slashes are removed, so "//a" isn't taken for a host.
  expect(getOssDataUrl('//a/b.png')).toBe(`${AI_IMAGE_BASE}/a/b.png`)
  // Spaces are trimmed, and the scheme counts in any case.
  expect(getOssImageUrl(' HTTPS://host/a.png ')).toBe('HTTPS://host/a.png')
  for (const path of ['', 3, undefined]) expect([getOssImageUrl(path), getOssDataUrl(path)]).toEqual(['', ''])
})
