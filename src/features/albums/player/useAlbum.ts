/*
 * Keeps an album's record and favourite mark in one shallow reactive object. Both the server's
 * record and the handed-over row pass through `applyDetail`, which updates the mark and returns
 * the record for the catalogue.
 */
import { shallowReactive } from 'vue'
import { selectVideoAlbumById, updateVideoAlbumCollect, type VideoAlbumDetail } from '@/api/videoAlbum'
import { toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { readHandedOverAlbum } from '../handOver'
import { isVideoAlbumCollected } from './details'
import type { Catalogue } from './useCatalogue'

/** Returns an album's record and whether it is a favourite. `load` also loads the first videos of the catalogue. */
export function useAlbum(albumId: number, catalogue: Catalogue) {
  const album = shallowReactive({
    detail: undefined as VideoAlbumDetail | undefined,
    loading: false,
    collected: false,

    async load() {
      if (!albumId) return
      album.loading = true
      try {
        // `applyDetail` runs before `open`, so the record is on the page while the videos still
        // load. `loading` ends after both.
        await catalogue.open(applyDetail(await selectVideoAlbumById(albumId)))
      } catch (error) {
        console.error('课程详情加载失败', error)
        const row = readHandedOverAlbum(albumId)
        if (row) await catalogue.reload(applyDetail(row))
      }
      album.loading = false
    },

    toggleCollect: useSubmitOnce(async () => {
      // The mark flips before the request, whose `status` is therefore the new state: from false,
      // it sends 1. A failure flips it back.
      album.collected = !album.collected
      try {
        await updateVideoAlbumCollect({ albumId, status: Number(album.collected) })
        toast(album.collected ? '已收藏' : '已取消收藏', { icon: 'success' })
      } catch {
        album.collected = !album.collected
        toast('操作失败，请重试')
      }
    }),
  })

  function applyDetail(detail: VideoAlbumDetail) {
    Object.assign(album, { detail, collected: isVideoAlbumCollected(detail) })
    return detail
  }

  return album
}
