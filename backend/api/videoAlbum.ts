import type { PageQuery } from '@/api/records'
import { albumLevels, albums } from '../content/albums'
import { Group, paged } from '../group'
import { albumDetail, albumRow, albumWith, collect, videoRow, view } from '../rules/albums/viewing'

export const videoAlbum = new Group('/parent/videoAlbum')

videoAlbum.post<PageQuery>('/selectVideoAlbumLevels', ({ body }) => paged(albumLevels, body))

videoAlbum.post<PageQuery & { levelId?: number }>('/selectVideoAlbums', ({ body }) =>
  paged(albums.filter(({ levelId }) => !body.levelId || levelId === body.levelId).map(albumRow), body),
)

videoAlbum.post<PageQuery>('/selectCollectAlbums', ({ parent, body }) => paged(parent.collectedAlbums.map(albumWith).map(albumRow), body))

videoAlbum.get('/selectVideoAlbumById', ({ parent, query }) => albumDetail(parent, albumWith(query.albumId)))

videoAlbum.post<PageQuery & { albumId: number }>('/selectVideos', ({ body }) => paged(albumWith(body.albumId).stories.map(videoRow), body))

videoAlbum.post('/updateCollect', ({ parent, query }) => collect(parent, albumWith(query.albumId), query.status === '1'))

videoAlbum.get('/addVideoView', ({ parent, query }) => view(parent, query.id))
