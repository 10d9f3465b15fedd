import type { VideoAlbum } from '@/api/videoAlbum'
import { readStoredRecord, store } from '@/phone/storage'

/* A list leaves the tapped row behind, for the album's page to show should its own request fail. */

const KEY = 'VIDEO_ALBUM_DETAIL'

export function handOver(album: VideoAlbum) {
  try {
    store(KEY, JSON.stringify(album))
  } catch (error) {
    console.warn('缓存合集信息失败', error)
  }
}

export function handedOver(albumId: number) {
  const album = readStoredRecord<VideoAlbum>(KEY)
  return Number(album?.id) === albumId ? album : undefined
}
