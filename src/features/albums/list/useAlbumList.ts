import type { Paged, PageQuery } from '@/api/records'
import type { VideoAlbum } from '@/api/videoAlbum'
import { usePage } from '@/phone/pages'
import { usePagedList } from '@/shared/controls/usePagedList'

const PAGE_SIZE = 10

export type AlbumList = ReturnType<typeof useAlbumList>

/** Albums that go on at the page's bottom. `failure` is the line for the log. */
export function useAlbumList(select: (page: PageQuery) => Promise<Paged<VideoAlbum>>, failure: string) {
  const albums = usePagedList(({ pageNum }) => select({ pageNum, pageSize: PAGE_SIZE }), {
    isLast: ({ list, totalPage }, pageNum) => !list?.length || (totalPage ? pageNum >= totalPage : list.length < PAGE_SIZE),
    log: failure,
  })
  usePage().onReachBottom(() => albums.items.length > 0 && albums.more())
  return albums
}
