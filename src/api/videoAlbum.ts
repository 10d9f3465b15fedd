/*
 * Requests video albums, their videos and their levels, and turns loosely shaped answers into
 * typed objects. Ids from callers are checked first, so a bad one rejects before a request is
 * made. Album details and the gathered levels come back normalised, whereas `selectVideos` and
 * `selectVideoAlbumLevels` return the raw answer, to be passed through the converters. The rows in
 * an album's `videoList` are raw as well. Nothing is cached: no state is shared between calls.
 */
import { isRecord, type Fields } from '@/http/fields'
import { getOssDataUrl } from '@/http/hosts'
import { httpGet, httpPost } from '@/http/http'
import type { Paged, PageQuery } from './records'

/* Albums (合集) of videos (课程), by level (等级). The server's answers come in several shapes, which this file normalises. */

type Flag = number | boolean

export interface VideoAlbum {
  id: number
  albumName?: string
  /** A path in the asset bucket or a full address. */
  cover?: string
  viewNum?: number
  description?: string
  videoCount?: number
}

export interface VideoAlbumDetail extends VideoAlbum {
  /** The video that the parent has viewed last in this album, or 0. */
  lastVideoId?: number
  /** The album's videos, in either of two fields. `normalizeSelectVideosResponse` converts them. */
  videoList?: unknown[]
  videos?: unknown
  collected?: number
  isCollect?: Flag
  collectStatus?: number
  joinCamp?: Flag
  isJoinCamp?: Flag
  /** Reading levels. */
  arValue?: number | string
  raz?: number | string
  /** Paths of pictures, separated by commas. */
  subImage?: string
  detailImage?: string
  /** Paths of pictures, HTML or plain text. */
  introduce?: string
  detailIntro?: string
}

export interface VideoAlbumVideo {
  id: number
  albumId?: number
  videoName?: string
  englishName?: string
  chineseName?: string
  albumName?: string
  level?: string
  episode?: number
  videoUrl?: string
  viewNum?: number
  detail?: string
  /** Paths of pictures, separated by commas. */
  images?: string
  /** Seconds, or a text with colons. */
  duration?: number | string
  cover?: string
  sort?: number
  status?: number
  isLastView?: Flag
  lastView?: Flag
  createTime?: string
  updateTime?: string
}

export interface VideoAlbumLevel {
  id: number
  levelName: string
  sort: number
  creator?: number
  updater?: number
  createTime?: string
  updateTime?: string
}

const numberOf = (value: unknown) => (typeof value === 'number' ? value : undefined)
const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)
const trimmed = (value: unknown) => String(value ?? '').trim() || undefined

/**
 * Accepts numbers and numeric texts above 0, fractions included: " 3 " gives 3, while "2x", 0 and
 * Infinity give undefined. Callers can therefore test the result for truthiness.
 */
function positive(value: unknown) {
  const number = typeof value === 'string' ? Number(value) : numberOf(value)
  return number && number > 0 && Number.isFinite(number) ? number : undefined
}

/**
 * Other truthy values, such as the text "1", don't count as set.
 */
export const isFlagged = (flag?: Flag) => flag === 1 || flag === true

/**
 * Stricter than `positive`: "7" gives 7, but 1.5 gives undefined.
 */
export function parseVideoAlbumId(value: unknown) {
  const id = positive(value)
  return Number.isInteger(id) ? id : undefined
}

export const parseOssImageList = (paths: unknown) => (textOf(paths) ?? '').split(',').map(getOssDataUrl).filter(Boolean)

/**
 * Drops a row without a positive id. Counts must be real numbers here, so an `episode` of "2"
 * becomes undefined, although an id may be text.
 */
function normalizeVideoAlbumVideoItem(row: unknown): VideoAlbumVideo | undefined {
  if (!isRecord(row)) return
  const id = positive(row.id)
  if (!id) return
  const { isLastView, lastView, createTime, updateTime } = row as Partial<VideoAlbumVideo>
  // `??` falls through only on null or undefined, so a blank `videoUrl` hides `url`. `cover` uses
  // `||` instead: an empty one gives way to the first usable picture in `images`. The duration,
  // the view flags and the times are passed on without a type check.
  return {
    id,
    albumId: numberOf(row.albumId),
    videoName: trimmed(row.videoName),
    englishName: trimmed(row.englishName),
    chineseName: trimmed(row.chineseName),
    albumName: trimmed(row.albumName),
    level: trimmed(row.level),
    episode: numberOf(row.episode),
    videoUrl: trimmed(row.videoUrl ?? row.url),
    viewNum: numberOf(row.viewNum),
    detail: trimmed(row.detail),
    images: textOf(row.images),
    duration: (row.duration ?? row.videoDuration ?? row.time) as VideoAlbumVideo['duration'],
    cover: textOf(row.cover) || parseOssImageList(row.images)[0],
    sort: numberOf(row.sort),
    status: numberOf(row.status),
    ...{ isLastView, lastView, createTime, updateTime },
  }
}

function normalizeVideoAlbumLevelItem(row: unknown): VideoAlbumLevel | undefined {
  if (!isRecord(row)) return
  // A level needs both an id and a name that isn't blank, or it is left out. Without a numeric
  // `sort` it takes its id as its place in the order.
  const [id, levelName] = [positive(row.id), trimmed(row.levelName ?? row.level)]
  if (!id || !levelName) return
  return {
    id,
    levelName,
    sort: numberOf(row.sort) ?? id,
    creator: numberOf(row.creator),
    updater: numberOf(row.updater),
    createTime: textOf(row.createTime),
    updateTime: textOf(row.updateTime),
  }
}

/** Returns the valid rows of an answer, which is a page or a plain list. */
function rowsOf<Row>(answer: unknown, normalize: (row: unknown) => Row | undefined) {
  // A null answer, or a page whose `list` is no array, ends up as an empty list.
  const rows = isRecord(answer) && !Array.isArray(answer) ? answer.list : answer
  // `flatMap` removes the rejected rows, because an empty array adds nothing.
  return Array.isArray(rows) ? rows.flatMap((row) => normalize(row) ?? []) : []
}

export const normalizeSelectVideosResponse = (answer: unknown) => rowsOf(answer, normalizeVideoAlbumVideoItem)
const normalizeSelectVideoAlbumLevelsResponse = (answer: unknown) => rowsOf(answer, normalizeVideoAlbumLevelItem)

/** Returns the number of pages: 1 if the answer doesn't contain it. */
export const totalPageOf = (answer: unknown) => (isRecord(answer) && positive(answer.totalPage)) || 1

function videoRowsOf(album: Fields) {
  // The first field that isn't null decides, even if it is an empty array or no array at all;
  // later names are then not looked at.
  const named = album.videoList ?? album.videos ?? album.albumVideoList ?? album.videoAlbumVideoList ?? album.children
  if (Array.isArray(named)) return named
  // `list` is a general name, so it counts as videos only if at least one row has a name or title.
  // The whole list is then returned, unnamed rows included.
  const isVideo = (row: unknown) => isRecord(row) && (row.videoName || row.name || row.title)
  return Array.isArray(album.list) && album.list.some(isVideo) ? album.list : undefined
}

export function normalizeVideoAlbumDetail(answer: unknown) {
  if (!isRecord(answer)) return
  // The fields may be nested in `album`, beside it, or both. The outer ones are spread last and
  // win: `{ album: { id: 5, albumName: 'A' }, albumName: 'B' }` gives id 5 and name "B".
  const album = { ...(isRecord(answer.album) && answer.album), ...answer }
  // `albumId` stands in for a missing `id`, but only as a number. Without either, the answer
  // counts as no album, which `selectVideoAlbumById` turns into an error.
  const id = album.id || numberOf(album.albumId)
  return id ? ({ ...album, id, videoList: videoRowsOf(album) } as VideoAlbumDetail) : undefined
}

/**
 * Sorts a copy; levels with equal `sort` follow their ids.
 */
const sortVideoAlbumLevels = (levels: VideoAlbumLevel[]) => [...levels].sort((one, other) => one.sort - other.sort || one.id - other.id)

const PATH = '/parent/videoAlbum'
const LEVEL_PAGE_SIZE = 50

type ListQuery = PageQuery & { status?: number }

/**
 * Throws synchronously. The callers are async functions, so their users see a rejected promise.
 */
function checked(albumId: unknown) {
  const id = parseVideoAlbumId(albumId)
  if (!id) throw new Error('albumId 参数无效')
  return id
}

export const selectVideoAlbumLevels = ({ status = 1, ...page }: ListQuery) =>
  httpPost<unknown>(`${PATH}/selectVideoAlbumLevels`, { status, ...page })

/**
 * An empty name or an unusable `levelId` becomes undefined, which means no filter value is passed
 * on.
 */
export const selectVideoAlbums = ({ albumName, levelId, status = 1, ...page }: ListQuery & { albumName?: string; levelId?: unknown }) =>
  httpPost<Paged<VideoAlbum>>(`${PATH}/selectVideoAlbums`, {
    albumName: albumName || undefined,
    levelId: positive(levelId),
    status,
    ...page,
  })

export const selectCollectAlbums = ({ status = 1, ...page }: ListQuery) =>
  httpPost<Paged<VideoAlbum>>(`${PATH}/selectCollectAlbums`, { status, ...page })

export async function selectVideoAlbumById(albumId: unknown) {
  const detail = normalizeVideoAlbumDetail(await httpGet(`${PATH}/selectVideoAlbumById`, { albumId: checked(albumId) }))
  if (!detail) throw new Error('合集详情数据为空')
  return detail
}

export const selectVideos = async ({ albumId, status = 1, ...page }: ListQuery & { albumId: unknown }) =>
  httpPost<unknown>(`${PATH}/selectVideos`, { albumId: checked(albumId), ...page, status })

/**
 * The values go in the third argument of `httpPost`, with no second one. A `status` other than 1
 * is sent as 0.
 */
export const updateVideoAlbumCollect = async ({ albumId, status }: { albumId: unknown; status: number }) =>
  httpPost<unknown>(`${PATH}/updateCollect`, undefined, { albumId: checked(albumId), status: status === 1 ? 1 : 0 })

export async function addVideoView(videoId: unknown) {
  const id = positive(videoId)
  if (!id) throw new Error('id 参数无效')
  return httpGet<unknown>(`${PATH}/addVideoView`, { id })
}

/** Returns all levels in order. Rejects if one of the pages can't be loaded. */
export async function fetchAllVideoAlbumLevels(status = 1) {
  const all: VideoAlbumLevel[] = []
  for (let pageNum = 1; ; pageNum++) {
    const answer = await selectVideoAlbumLevels({ status, pageNum, pageSize: LEVEL_PAGE_SIZE })
    const levels = normalizeSelectVideoAlbumLevelsResponse(answer)
    all.push(...levels)
    // The count is taken after invalid rows are dropped. An answer without `totalPage` counts as
    // one page, so the loop then ends after the first request, even with 50 levels. Sorting waits
    // until the end because `sort` applies across pages.
    if (pageNum >= totalPageOf(answer) || levels.length < LEVEL_PAGE_SIZE) return sortVideoAlbumLevels(all)
  }
}
