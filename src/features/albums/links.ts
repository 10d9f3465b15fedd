import { parseVideoAlbumId } from '@/api/videoAlbum'

const VIDEO_ALBUM_DETAIL_PAGE = 'pkg-extra/original-animation/detail'

interface VideoAlbumScene {
  albumId?: number
  videoId?: number
}

function buildVideoAlbumDetailSharePage(albumId: unknown, videoId?: unknown) {
  const [album, video] = [albumId, videoId].map(parseVideoAlbumId)
  if (!album) return VIDEO_ALBUM_DETAIL_PAGE
  return `${VIDEO_ALBUM_DETAIL_PAGE}?albumId=${album}${video ? `&videoId=${video}` : ''}`
}

export const buildVideoAlbumDetailWxPath = (albumId: unknown, videoId?: unknown) => `/${buildVideoAlbumDetailSharePage(albumId, videoId)}`

/** Reads the ids from the parameter `scene` of a scanned QR code, such as "albumId=3&vid=5". */
function parseVideoAlbumDetailScene(scene = ''): VideoAlbumScene {
  const digitsAfter = (key: string) => new RegExp(`(?:^|[&?])(?:${key})=(\\d+)`, 'i').exec(scene)?.[1]
  return {
    albumId: parseVideoAlbumId(digitsAfter('albumId') ?? digitsAfter('id')),
    videoId: parseVideoAlbumId(digitsAfter('videoId|vid')),
  }
}

export type AlbumQuery = Partial<Record<'albumId' | 'id' | 'videoId' | 'scene', string>>

/** Returns the ids of the album and the video with which the page was opened. A missing one is 0. */
export function entryOf(query: AlbumQuery) {
  const scene = parseVideoAlbumDetailScene(query.scene)
  return {
    albumId: scene.albumId ?? parseVideoAlbumId(query.albumId ?? query.id) ?? 0,
    videoId: scene.videoId ?? parseVideoAlbumId(query.videoId) ?? 0,
  }
}
