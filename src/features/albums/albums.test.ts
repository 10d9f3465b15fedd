/*
 * Pins down how albums and videos turn incomplete or untidy server data and page queries into
 * texts, addresses and share paths. The tables consist mostly of edge cases, so a row shows which
 * fallback wins.
 */
import { expect, test } from 'vitest'
import { AI_IMAGE_BASE } from '@/http/hosts'
import { buildVideoAlbumDetailWxPath, entryOf } from './links'
import { getVideoAlbumDetailHtml, getVideoAlbumDetailImages } from './player/details'
import { formatVideoDuration, getVideoAlbumVideoName, getVideoMetaLine, getVideoPlayUrl } from './player/videos'

// A plain number counts as seconds, so '90' becomes 01:30, but '90:00' keeps its minutes and isn't
// converted to hours.
test.each([
  [0, '00:00'],
  [3599.9, '59:59'],
  [3600, '1:00:00'],
  ['90', '01:30'],
  ['5:7', '05:07'],
  ['0:03:04', '03:04'],
  ['1::3', '1:00:03'],
  ['90:00', '90:00'],
  [' a:b ', 'a:b'],
  ['1:2:3:4', '1:2:3:4'],
  ['', '--:--'],
  ['abc', '--:--'],
  [-5, '--:--'],
])('the duration %j shows as %s', (duration, shown) => expect(formatVideoDuration(duration)).toBe(shown))

// A duration of 0 counts as known and comes before the episode.
test.each([
  [{ duration: 0, episode: 3, englishName: 'Cat' }, 'Cat', '00:00'],
  [{ episode: 3, albumName: 'Pets' }, '第3集', '第3集'],
  [{ viewNum: 12 }, '未命名课程', '12浏览'],
  [{ albumName: 'Pets' }, 'Pets', ''],
])('the video %j is called %s, with the line "%s"', (fields, name, line) => {
  const video = { id: 1, ...fields }
  expect([getVideoAlbumVideoName(video), getVideoMetaLine(video)]).toEqual([name, line])
})

test.each([
  ['HTTP://a.example/v.mp4?k=1#t=2', 'https://a.example/v.mp4?k=1'],
  ['/v.mp4#t=2', `${AI_IMAGE_BASE}/v.mp4#t=2`],
  [undefined, ''],
])('%s plays as "%s"', (videoUrl, address) => expect(getVideoPlayUrl({ id: 1, videoUrl })).toBe(address))

// A `subImage` of only separators gives no pictures, yet still prevents the fallback to the
// video's own.
test.each([
  [{ subImage: 'a.png, ,b.png' }, ['a.png', 'b.png'], ''],
  [{ subImage: ', ', introduce: 'a.png' }, [], 'a.png'],
  [{ detailIntro: 'data/a' }, ['data/a'], ''],
  [{ introduce: '<p>a.png</p>' }, ['second.png'], '<p>a.png</p>'],
  [{ description: '<p>a, b</p>' }, ['second.png'], ''],
  [{ description: 'https://a.example' }, ['second.png'], ''],
])('the album %j has the pictures %j and the text "%s"', (fields, pictures, text) => {
  const videos = [
    { id: 1, images: 'first.png' },
    { id: 2, images: 'second.png' },
  ]
  // The last argument selects the second video, hence 'second.png' and not 'first.png'.
  expect(getVideoAlbumDetailImages({ id: 1, ...fields }, videos, 2)).toEqual(pictures.map((path) => `${AI_IMAGE_BASE}/${path}`))
  expect(getVideoAlbumDetailHtml({ id: 1, ...fields }, videos, 2)).toBe(text)
})

// Values in `scene` beat the plain parameters. An invalid `albumId` isn't replaced by `id`, and
// without an album the video is dropped too.
test.each([
  [{ id: '7', videoId: '2' }, '?albumId=7&videoId=2'],
  [{ albumId: 'x', id: '7', videoId: '2' }, ''],
  [{ albumId: '1', videoId: '2', scene: 'albumId=12&vid=5' }, '?albumId=12&videoId=5'],
  [{ scene: 'id=7&ALBUMID=3abc&%' }, '?albumId=3'],
  [{ albumId: '1', scene: 'xalbumId=5' }, '?albumId=1'],
])('opened with %j, the page shares "%s"', (query, shared) => {
  const { albumId, videoId } = entryOf(query)
  expect(buildVideoAlbumDetailWxPath(albumId, videoId)).toBe(`/pkg-extra/original-animation/detail${shared}`)
})
