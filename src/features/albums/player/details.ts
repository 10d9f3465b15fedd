/*
 * Turns an album's record and its videos into what a page can show: flags, a line of reading
 * levels, picture addresses and HTML. The picture and the HTML function share some fields and
 * judge by the content which kind a text is.
 */
import { isFlagged, parseOssImageList, type VideoAlbumDetail, type VideoAlbumVideo } from '@/api/videoAlbum'

/* Reads pictures, text and labels from an album's record. The server sends pictures and texts in the same fields. */

export const VIDEO_ALBUM_META_TIP_LINES = [
  'AR值（阅读分级）：对应学生平均阅读水平，范围是0 到 12.9。',
  'RAZ 是 Reading A-Z的缩写：是一套像“爬楼梯”一样、难度逐级递增的英文读物分级，从aa到Z2共29个级别。',
]

/**
 * It has no `g` flag, so repeated `test` calls don't depend on each other.
 */
const PICTURE_LIST = /,|\.(png|jpe?g|gif|webp|bmp)/i
const BUCKET_PATH = /^(data|images)\//

export const isVideoAlbumCollected = (detail?: VideoAlbumDetail) =>
  detail?.collected === 1 || isFlagged(detail?.isCollect) || detail?.collectStatus === 1

export const isVideoAlbumJoinedCamp = (detail?: VideoAlbumDetail) => isFlagged(detail?.joinCamp) || isFlagged(detail?.isJoinCamp)

export const getVideoAlbumMetaText = (detail?: VideoAlbumDetail) =>
  [detail?.arValue && `AR值:${detail.arValue}`, detail?.raz && `RAZ:${detail.raz}`].filter(Boolean).join('  ;  ')

/**
 * The album's own pictures win, then an introduction that looks like a picture list, then pictures
 * of a video.
 */
export function getVideoAlbumDetailImages(detail: VideoAlbumDetail, videos: VideoAlbumVideo[], activeVideoId: number) {
  const own = detail.subImage || detail.detailImage
  if (own) return parseOssImageList(own)
  const introduction = (detail.introduce || detail.detailIntro || '').trim()
  // The prefix counts without an extension: "images/12" is a picture.
  if (!introduction.includes('<') && (PICTURE_LIST.test(introduction) || BUCKET_PATH.test(introduction)))
    return parseOssImageList(introduction)
  const pictured = videos.filter(({ images }) => images)
  // If the active video has no pictures, the first video with some stands in.
  return parseOssImageList((pictured.find(({ id }) => id === activeVideoId) ?? pictured[0])?.images)
}

export function getVideoAlbumDetailHtml(detail: VideoAlbumDetail, videos: VideoAlbumVideo[], activeVideoId: number) {
  const text = (videos.find(({ id }) => id === activeVideoId)?.detail || detail.description || detail.introduce || '').trim()
  const isPictures = text.includes(',') || (!text.includes('<') && /^https?:\/\//i.test(text))
  return isPictures ? '' : text
}
