/*
 * Serves the video albums: levels, albums, videos, the parent's collection and view counts. Lists
 * are mapped to rows first and then cut into pages by `paged`; an id from the request goes through
 * `albumOf` before an album is used.
 */
import type { PageQuery } from '@/api/records'
import { albumLevels, albums } from '../content/albums'
import { EndpointGroup, paged } from '../endpointGroup'
import { albumDetail, albumOf, albumRow, countView, setCollected, videoRow } from '../rules/albums/viewing'

export const videoAlbum = new EndpointGroup('/parent/videoAlbum')

videoAlbum.post<PageQuery>('/selectVideoAlbumLevels', ({ body }) => paged(albumLevels, body))

// Without a `levelId`, or with 0, the filter lets the albums of every level through.
videoAlbum.post<PageQuery & { levelId?: number }>('/selectVideoAlbums', ({ body }) =>
  paged(albums.filter(({ levelId }) => !body.levelId || levelId === body.levelId).map(albumRow), body),
)

videoAlbum.post<PageQuery>('/selectCollectAlbums', ({ parent, body }) => paged(parent.collectedAlbums.map(albumOf).map(albumRow), body))

videoAlbum.get('/selectVideoAlbumById', ({ parent, query }) => albumDetail(parent, albumOf(query.albumId)))

videoAlbum.post<PageQuery & { albumId: number }>('/selectVideos', ({ body }) => paged(albumOf(body.albumId).stories.map(videoRow), body))

// The query holds text, so '1' collects the album and any other value passes false.
videoAlbum.post('/updateCollect', ({ parent, query }) => setCollected(parent, albumOf(query.albumId), query.status === '1'))

videoAlbum.get('/addVideoView', ({ parent, query }) => countView(parent, query.id))
