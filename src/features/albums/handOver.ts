import type { VideoAlbum } from '@/api/videoAlbum'
import { store } from '@/phone/storage'
import { readTappedRow } from '@/shared/navigation/tappedRow'

/* A list leaves the tapped album behind, for its page to show should its own request fail. */

const KEY = 'VIDEO_ALBUM_DETAIL'

/** Stays after a sign-out, unlike what `storeTappedRow` stores: an album is the same for every parent. */
export const handOverAlbum = (album: VideoAlbum) => store(KEY, JSON.stringify(album))
export const handedOverAlbum = (albumId: number) => readTappedRow<VideoAlbum>(KEY, albumId)
