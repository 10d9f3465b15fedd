import { shallowReactive } from 'vue'
import {
  addVideoView,
  normalizeSelectVideosResponse,
  selectVideos,
  totalPageOf,
  type VideoAlbumDetail,
  type VideoAlbumVideo,
} from '@/api/videoAlbum'
import { findNextVideoId, markVideoAlbumLastView, mergeVideoList, normalizeVideoAlbumVideos, sortVideoAlbumVideos } from './videos'

const VIDEO_PAGE_SIZE = 10
/** A video is reported when it is chosen and when it starts. Within this time, both count as one view. */
const VIDEO_VIEW_REPORT_DEBOUNCE_MS = 600

export type Catalogue = ReturnType<typeof useCatalogue>

/**
 * Returns the videos of an album and the active one, which is in the player. Loads only as many pages as needed.
 * `pendingShareVideoId` is the video that a shared link opens, or 0.
 */
export function useCatalogue(albumId: number, pendingShareVideoId: number) {
  let album: VideoAlbumDetail = { id: albumId }
  let pageNum = 1
  let totalPage = 0
  let lastReport = { id: 0, time: 0 }

  const catalogue = shallowReactive({
    videos: [] as VideoAlbumVideo[],
    activeVideoId: 0,
    loading: false,
    loadingMore: false,
    failed: false,

    get active(): VideoAlbumVideo | undefined {
      return catalogue.videos.find(({ id }) => id === catalogue.activeVideoId)
    },

    /** Loads the videos when the page opens. If there are none, sets `failed`, so that the parent can retry. */
    async open(detail: VideoAlbumDetail) {
      await load(detail)
      if (!catalogue.videos.length) catalogue.failed = true
    },

    async reload(detail = album) {
      await load(detail)
      if (catalogue.failed && !normalizeVideoAlbumVideos(album).length) showVideos([])
    },

    more: () => tryNextPage('课程目录加载更多失败'),

    async all() {
      while (await tryNextPage('课程目录全量加载失败'));
    },

    /** Adds a view to the active video on the screen, and reports it to the server. */
    recordVideoView() {
      const id = catalogue.activeVideoId
      if (!id || (id === lastReport.id && performance.now() - lastReport.time < VIDEO_VIEW_REPORT_DEBOUNCE_MS)) return
      lastReport = { id, time: performance.now() }
      catalogue.videos = catalogue.videos.map((video) => (video.id === id ? { ...video, viewNum: (video.viewNum ?? 0) + 1 } : video))
      addVideoView(id).catch((error: unknown) => console.warn('[album-detail] addVideoView', error))
    },
  })

  const isLoaded = (videoId?: number) => catalogue.videos.some(({ id }) => id === videoId)
  const hasMore = () => !totalPage || pageNum < totalPage
  const setVideos = (videos: VideoAlbumVideo[]) =>
    (catalogue.videos = markVideoAlbumLastView(sortVideoAlbumVideos(videos), album.lastVideoId))

  /** Replaces the videos and chooses the active one. */
  function showVideos(videos: VideoAlbumVideo[]) {
    setVideos(videos)
    catalogue.activeVideoId = isLoaded(pendingShareVideoId) ? pendingShareVideoId : findNextVideoId(catalogue.videos)
  }

  async function fetchPage(wanted: number) {
    const answer = await selectVideos({ albumId, pageNum: wanted, pageSize: VIDEO_PAGE_SIZE, status: 1 })
    ;[pageNum, totalPage] = [wanted, totalPageOf(answer)]
    return normalizeSelectVideosResponse(answer)
  }

  /** Loads the next page of videos and adds them to the catalogue. Returns whether there were any. */
  async function addNextPage() {
    const videos = await fetchPage(pageNum + 1)
    setVideos(mergeVideoList(catalogue.videos, videos))
    return videos.length > 0
  }

  async function ensureActiveVideoLoaded() {
    const target = pendingShareVideoId || album.lastVideoId
    while (target && hasMore() && !isLoaded(target) && (await addNextPage()));
    if (target && isLoaded(target)) catalogue.activeVideoId = target
  }

  async function load(detail: VideoAlbumDetail) {
    ;[album, pageNum, totalPage] = [detail, 1, 0]
    Object.assign(catalogue, { loading: true, failed: false })
    try {
      showVideos(await fetchPage(1))
      await ensureActiveVideoLoaded()
    } catch (error) {
      console.error('课程目录加载失败', error)
      catalogue.failed = true
      const embedded = normalizeVideoAlbumVideos(album)
      if (embedded.length) showVideos(embedded)
    }
    if (catalogue.videos.length) pendingShareVideoId = 0
    catalogue.loading = false
  }

  async function tryNextPage(failureLabel: string) {
    if (catalogue.loading || catalogue.loadingMore || !hasMore()) return false
    catalogue.loadingMore = true
    try {
      return await addNextPage()
    } catch (error) {
      console.error(failureLabel, error)
      return false
    } finally {
      catalogue.loadingMore = false
    }
  }

  return catalogue
}
