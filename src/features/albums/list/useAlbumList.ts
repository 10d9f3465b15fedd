import type { Paged, PageQuery } from '@/api/records'
import type { VideoAlbum } from '@/api/videoAlbum'
import { usePage } from '@/phone/pages'
import { usePagedList } from '@/shared/controls/usePagedList'

const PAGE_SIZE = 10

export type AlbumList = ReturnType<typeof useAlbumList>

/** Returns a paged list of albums, which loads more when the user reaches the end of the page. */
export function useAlbumList(select: (page: PageQuery) => Promise<Paged<VideoAlbum>>, failureLabel: string) {
  const albums = usePagedList(({ pageNum }) => select({ pageNum, pageSize: PAGE_SIZE }), {
    isLast: ({ list, totalPage }, pageNum) => !list?.length || (totalPage ? pageNum >= totalPage : list.length < PAGE_SIZE),
    // Shows all albums that the server returns, also if one comes twice.
    idOf: () => undefined,
    log: failureLabel,
  })
  usePage().onReachBottom(() => albums.items.length > 0 && albums.more())
  return albums
}
