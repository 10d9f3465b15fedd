/*
 * Checks how album, video and level answers are evened out, and which ids are refused before a
 * request. The converters get their input directly; the request functions run against mocked HTTP
 * calls.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { httpGet, httpPost } from '@/http/http'
import {
  addVideoView,
  fetchAllVideoAlbumLevels,
  normalizeSelectVideosResponse,
  normalizeVideoAlbumDetail,
  selectVideoAlbumById,
} from './videoAlbum'

// Vitest hoists this call above the imports, so `./videoAlbum` gets the mocks too.
vi.mock('@/http/http')
beforeEach(() => void vi.resetAllMocks())

const row = { id: 1, videoName: 'A' }

// In the fourth case "x" isn't null, so `videos` is passed over, and `list` serves because its row
// has a name.
test.each([
  [
    { album: { id: 5, albumName: 'A' }, albumName: 'B' },
    { id: 5, albumName: 'B' },
  ],
  [{ albumId: 7 }, { id: 7 }],
  [{ id: 1, videoList: null, videos: [row] }, { videoList: [row] }],
  [{ id: 1, videoList: 'x', videos: [{ id: 9 }], list: [row] }, { videoList: [row] }],
  [{ id: 1, list: [{ id: 2 }] }, { videoList: undefined }],
])('the album %j reads %j', (answer, expected) => expect(normalizeVideoAlbumDetail(answer)).toMatchObject(expected))

test('videos without an id are dropped, and the others evened out', () => {
  const list = [
    null,
    { id: 0 },
    { id: '2x' },
    { id: ' 3 ', url: ' a.mp4 ', time: 5, episode: '2', images: ' ,b.png' },
    { id: 4, videoUrl: ' ', url: 'c' },
  ]
  // The blank `videoUrl` of video 4 is not null, so `url` isn't tried.
  expect(normalizeSelectVideosResponse({ list })).toMatchObject([
    { id: 3, videoUrl: 'a.mp4', duration: 5, episode: undefined, cover: expect.stringMatching(/\/oss\/b\.png$/) },
    { id: 4, videoUrl: undefined },
  ])
})

test('a bad id fails without a request, and so does an album without one', async () => {
  await expect(selectVideoAlbumById(1.5)).rejects.toThrow('albumId 参数无效')
  await expect(addVideoView(0)).rejects.toThrow('id 参数无效')
  expect(httpGet).not.toHaveBeenCalled()
  // A text is no valid `albumId` in an answer, though it is one as an argument.
  vi.mocked(httpGet).mockResolvedValue({ albumId: '7' })
  await expect(selectVideoAlbumById(7)).rejects.toThrow('合集详情数据为空')
})

test('levels are gathered page by page, until one is not full', async () => {
  const levels = (from: number) => Array.from({ length: 50 }, (_, index) => ({ id: from - index, level: 'L' }))
  // Ids 100 to 51, then 49 to 1: the blank name drops level 50. That makes 99 levels, and the
  // short second page ends the loop before page 3.
  vi.mocked(httpPost)
    .mockResolvedValueOnce({ list: levels(100), totalPage: 3 })
    .mockResolvedValueOnce({ list: [{ id: 50, level: ' ' }, ...levels(50).slice(1)], totalPage: 3 })
  const all = await fetchAllVideoAlbumLevels()
  expect([all.length, all[0]?.id, all.at(-1)?.id]).toEqual([99, 1, 100])
  expect(httpPost).toHaveBeenCalledTimes(2)
})
