import { shallowReactive } from 'vue'
import {
  addVideoView,
  normalizeSelectVideosResponse,
  selectVideos,
  totalPageOf,
  type VideoAlbumDetail,
  type VideoAlbumVideo,
} from '@/api/videoAlbum'
import { markVideoAlbumLastView, mergeVideoList, normalizeVideoAlbumVideos, sortVideoAlbumVideos, videoToGoOnWith } from './videos'

const VIDEO_PAGE_SIZE = 10
/** Choosing a video and its start count as one view. */
const VIDEO_VIEW_REPORT_DEBOUNCE_MS = 600

export type Catalogue = ReturnType<typeof useCatalogue>

/** The videos of an album, fetched no further than they are needed, and the one in the player. A link may name that one. */
export function useCatalogue(albumId: number, pendingShareVideoId: number) {
  let album: VideoAlbumDetail = { id: albumId }
  let pageNum = 1
  let totalPage = 0
  let reported = { id: 0, time: 0 }

  const catalogue = shallowReactive({
    videos: [] as VideoAlbumVideo[],
    activeVideoId: 0,
    loading: false,
    loadingMore: false,
    failed: false,

    get active(): VideoAlbumVideo | undefined {
      return catalogue.videos.find(({ id }) => id === catalogue.activeVideoId)
    },

    /** The first load of an album. Without any video it counts as failed. */
    async open(detail: VideoAlbumDetail) {
      await load(detail)
      if (!catalogue.videos.length) catalogue.failed = true
    },

    async reload(detail = album) {
      await load(detail)
      if (catalogue.failed && !normalizeVideoAlbumVideos(album).length) begin([])
    },

    more: () => loadFurther('课程目录加载更多失败'),

    async all() {
      while (await loadFurther('课程目录全量加载失败'));
    },

    /** Counts a view of the active video, at once and whatever the server says. */
    recordVideoView() {
      const id = catalogue.activeVideoId
      if (!id || (id === reported.id && performance.now() - reported.time < VIDEO_VIEW_REPORT_DEBOUNCE_MS)) return
      reported = { id, time: performance.now() }
      catalogue.videos = catalogue.videos.map((video) => (video.id === id ? { ...video, viewNum: (video.viewNum ?? 0) + 1 } : video))
      addVideoView(id).catch((error: unknown) => console.warn('[album-detail] addVideoView', error))
    },
  })

  const isLoaded = (videoId?: number) => catalogue.videos.some(({ id }) => id === videoId)
  const hasMore = () => !totalPage || pageNum < totalPage
  const take = (videos: VideoAlbumVideo[]) => (catalogue.videos = markVideoAlbumLastView(sortVideoAlbumVideos(videos), album.lastVideoId))

  function begin(videos: VideoAlbumVideo[]) {
    take(videos)
    catalogue.activeVideoId = isLoaded(pendingShareVideoId) ? pendingShareVideoId : videoToGoOnWith(catalogue.videos)
  }

  async function fetchPage(wanted: number) {
    const answer = await selectVideos({ albumId, pageNum: wanted, pageSize: VIDEO_PAGE_SIZE, status: 1 })
    ;[pageNum, totalPage] = [wanted, totalPageOf(answer)]
    return normalizeSelectVideosResponse(answer)
  }

  /** Gives whether the page had videos. */
  async function addNextPage() {
    const videos = await fetchPage(pageNum + 1)
    take(mergeVideoList(catalogue.videos, videos))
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
      begin(await fetchPage(1))
      await ensureActiveVideoLoaded()
    } catch (error) {
      console.error('课程目录加载失败', error)
      catalogue.failed = true
      const embedded = normalizeVideoAlbumVideos(album)
      if (embedded.length) begin(embedded)
    }
    if (catalogue.videos.length) pendingShareVideoId = 0
    catalogue.loading = false
  }

  async function loadFurther(failure: string) {
    if (catalogue.loading || catalogue.loadingMore || !hasMore()) return false
    catalogue.loadingMore = true
    try {
      return await addNextPage()
    } catch (error) {
      console.error(failure, error)
      return false
    } finally {
      catalogue.loadingMore = false
    }
  }

  return catalogue
}
