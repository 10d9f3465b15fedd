import { computed, shallowRef, watch } from 'vue'
import type { VideoAlbum } from '@/api/videoAlbum'
import { getOssDataUrl, getOssImageUrl } from '@/http/hosts'

export const DEFAULT_COVER = getOssImageUrl('/images/tanchuan/book.png')

export const getVideoAlbumCover = (path: unknown) => getOssDataUrl(path)

/** Returns the address of an album's cover. If the picture can't be loaded, returns the default cover until the album is reloaded. */
export function useCover(album: () => VideoAlbum | undefined) {
  const failed = shallowRef(false)
  watch(album, () => (failed.value = false))
  return {
    coverSrc: computed(() => (!failed.value && getVideoAlbumCover(album()?.cover)) || DEFAULT_COVER),
    onCoverError: () => (failed.value = true),
  }
}
