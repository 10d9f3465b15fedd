import type { VideoAlbum } from '@/api/videoAlbum'
import { store } from '@/phone/storage'
import { readTappedRow } from '@/shared/navigation/tappedRow'

/* Passes the tapped album from a list to the album's page, which shows it if its own request fails. */

const KEY = 'VIDEO_ALBUM_DETAIL'

/** Doesn't use `storeTappedRow`, whose data is removed at a sign-out: an album is the same for every parent. */
export const handOverAlbum = (album: VideoAlbum) => store(KEY, JSON.stringify(album))
export const readHandedOverAlbum = (albumId: number) => readTappedRow<VideoAlbum>(KEY, albumId)
