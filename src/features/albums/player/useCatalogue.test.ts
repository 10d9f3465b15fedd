/*
 * Runs the real catalogue against a mocked HTTP layer, so paging, sorting and the choice of the
 * active video are tested together. `serve` sets the server's answers and can be called again
 * within a test to change them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { httpGet, httpPost } from '@/http/http'
import { useCatalogue } from './useCatalogue'

vi.mock('@/http/http')

/** Mocks the server: the album has `count` videos with the ids 1, 2 and so on. `flagged` is the id of the last viewed one. */
function serve({ flagged = 0, failingPage = 0, count = 25 } = {}) {
  const videos = Array.from({ length: count }, (_, index) => ({ id: index + 1, episode: index + 1, lastView: index + 1 === flagged }))
  vi.mocked(httpPost).mockImplementation(async (_url, body) => {
    const { pageNum } = body as { pageNum: number }
    if (pageNum === failingPage) throw new Error('offline')
    // Of 25 videos, page 3 is `slice(20, 30)`: the ids 21 to 25, with a `totalPage` of 3.
    return { list: videos.slice(pageNum * 10 - 10, pageNum * 10), totalPage: Math.ceil(count / 10) }
  })
}

beforeEach(() => {
  vi.resetAllMocks()
  vi.mocked(httpGet).mockResolvedValue(null)
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => void vi.useRealTimers())

// A last viewed id that isn't on page 1 makes the catalogue load on: 22 needs three pages, and 99
// is never found, so video 1 stays active. A flag alone loads nothing more: after 10, no loaded
// video follows, so 10 opens again.
test.each([
  { opens: 1, loaded: 10 },
  { lastVideoId: 3, opens: 3, loaded: 10 },
  { flagged: 5, opens: 6, loaded: 10 },
  { flagged: 10, opens: 10, loaded: 10 },
  { lastVideoId: 22, opens: 22, loaded: 25 },
  { lastVideoId: 99, opens: 1, loaded: 25 },
  { lastVideoId: 22, shared: 12, opens: 12, loaded: 20 },
  { lastVideoId: 22, failingPage: 2, opens: 1, loaded: 10 },
])('opens the right video: %j', async ({ lastVideoId, shared = 0, flagged, failingPage, opens, loaded }) => {
  serve({ flagged, failingPage })
  const catalogue = useCatalogue(1, shared)
  await catalogue.open({ id: 1, lastVideoId })
  expect([catalogue.active?.id, catalogue.videos.length]).toEqual([opens, loaded])
})

test("if the catalogue fails to load, shows the videos in the album's record", async () => {
  serve({ failingPage: 1 })
  const catalogue = useCatalogue(1, 0)
  // A video without an episode sorts as episode 0, so 9 comes before 8.
  await catalogue.open({ id: 1, videoList: [{ id: 8, episode: 2 }, { id: 9 }] })
  expect(catalogue.videos.map(({ id }) => id)).toEqual([9, 8])
})

test('an album without videos shows a failure at first, and an empty list after a reload', async () => {
  serve({ count: 0 })
  const catalogue = useCatalogue(1, 0)
  await catalogue.open({ id: 1 })
  expect(catalogue.failed).toBe(true)
  await catalogue.reload()
  expect(catalogue.failed).toBe(false)
})

test('a later page that has failed is loaded again', async () => {
  serve({ failingPage: 2 })
  const catalogue = useCatalogue(1, 0)
  await catalogue.open({ id: 1 })
  // The failed request leaves the page number at 1, so `all` asks for page 2 again.
  await catalogue.more()
  serve()
  await catalogue.all()
  expect(catalogue.videos).toHaveLength(25)
})

test('a video counts at most one view within 600 ms', async () => {
  vi.useFakeTimers()
  serve()
  const catalogue = useCatalogue(1, 0)
  await catalogue.open({ id: 1 })
  // The views come at 0, 599 and 600 ms. The second is dropped and doesn't restart the period, so
  // the third counts.
  for (const pause of [0, 599, 1]) {
    vi.advanceTimersByTime(pause)
    catalogue.recordVideoView()
  }
  expect(catalogue.active?.viewNum).toBe(2)
  expect(httpGet).toHaveBeenCalledTimes(2)
})
