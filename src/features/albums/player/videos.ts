import { isFlagged, normalizeSelectVideosResponse, type VideoAlbumDetail, type VideoAlbumVideo } from '@/api/videoAlbum'
import { getOssDataUrl } from '@/http/hosts'
import { twoDigits } from '@/shared/time/clock'

/* The videos of an album: their order, names and durations, and which one opens first. */

const NO_DURATION = '--:--'
const NO_NAME = '未命名课程'

function formatTime(hours: number, minutes: number, seconds: number) {
  const short = `${twoDigits(minutes)}:${twoDigits(seconds)}`
  return hours > 0 ? `${hours}:${short}` : short
}

function normalizeDurationTimeString(text: string) {
  const parts = text.split(':').map(Number)
  if (parts.length < 2 || parts.length > 3 || !parts.every(Number.isFinite)) return text.trim()
  const [seconds = 0, minutes = 0, hours = 0] = parts.reverse()
  return formatTime(hours, minutes, seconds)
}

export function formatVideoDuration(duration?: number | string | null) {
  if (duration === undefined || duration === null || duration === '') return NO_DURATION
  if (typeof duration === 'string' && duration.includes(':')) return normalizeDurationTimeString(duration)
  const seconds = Math.floor(Number(duration))
  if (!Number.isFinite(seconds) || seconds < 0) return NO_DURATION
  return formatTime(Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60), seconds % 60)
}

const episodeOf = ({ episode = 0 }: VideoAlbumVideo) => (episode > 0 ? `第${episode}集` : '')

export const getVideoAlbumVideoName = (video: VideoAlbumVideo) =>
  video.videoName || video.englishName || video.chineseName || episodeOf(video) || video.albumName || NO_NAME

export function getVideoMetaLine(video: VideoAlbumVideo) {
  const duration = formatVideoDuration(video.duration)
  if (duration !== NO_DURATION) return duration
  return episodeOf(video) || ((video.viewNum ?? 0) > 0 ? `${video.viewNum}浏览` : '')
}

export const canPlayAlbumVideo = ({ videoUrl }: VideoAlbumVideo) => !!videoUrl

export function getVideoPlayUrl(video?: VideoAlbumVideo) {
  const source = video?.videoUrl ?? ''
  const scheme = /^https?:\/\//i
  return scheme.test(source) ? source.replace(/^http:/i, 'https:').replace(/#.*/s, '') : getOssDataUrl(source)
}

export const sortVideoAlbumVideos = (videos: VideoAlbumVideo[]) =>
  [...videos].sort((one, other) => (one.episode ?? 0) - (other.episode ?? 0) || (one.sort ?? 0) - (other.sort ?? 0) || one.id - other.id)

export const markVideoAlbumLastView = (videos: VideoAlbumVideo[], lastVideoId?: number) =>
  videos.map((video) => ({ ...video, isLastView: isFlagged(video.isLastView) || isFlagged(video.lastView) || video.id === lastVideoId }))

/** Returns the videos that the album's own record contains. */
export const normalizeVideoAlbumVideos = ({ videoList, videos, lastVideoId }: VideoAlbumDetail) => {
  const rows = videoList ?? videos
  return markVideoAlbumLastView(sortVideoAlbumVideos(normalizeSelectVideosResponse(Array.isArray(rows) && rows)), lastVideoId)
}

export const mergeVideoList = (loaded: VideoAlbumVideo[], page: VideoAlbumVideo[]) =>
  [...loaded, ...page].filter((video, index, all) => all.findIndex(({ id }) => id === video.id) === index)

/**
 * Returns the id of the video to continue with: the one after the last viewed video, or that video again if no other follows. If none was
 * viewed, returns the id of the first video, or 0 if there are no videos.
 */
export function findNextVideoId(videos: VideoAlbumVideo[]) {
  const last = videos.findIndex(({ isLastView }) => isLastView)
  return (videos[last + 1] ?? videos[last])?.id ?? 0
}
