/*
 * Keeps which albums a parent has collected and which video they viewed last in each, along with
 * view counts shared by all parents. Loading the module registers these fields with the state.
 * `countView` and `setCollected` change them, and the row functions read them afresh whenever they
 * build an answer for the app.
 */
import type { VideoAlbum, VideoAlbumDetail, VideoAlbumVideo } from '@/api/videoAlbum'
import { albums, secondsOf, storyById, type Album, type Story } from '../../content/albums'
import { albumCoverOf, albumIntroductionOf, storyCoverOf } from '../../media/pictures/albums'
import { storyVideoOf } from '../../media/video/stories'
import { Refusal } from '../../refusal'
import { addParentFields, addSharedFields, state, type Parent } from '../../state'

interface Viewer {
  /** Album ids, latest first. */
  collectedAlbums: number[]
  /** The id of the video viewed last, by album id. */
  lastVideos: Record<number, number>
}

interface Views {
  /** By video id. */
  videoViews: Record<number, number>
}

/**
 * This merges the fields into the types only; the two calls below supply their starting values.
 */
declare module '../../state' {
  interface Parent extends Viewer {}
  interface State extends Views {}
}

addParentFields<Viewer>(() => ({ collectedAlbums: [], lastVideos: {} }))
addSharedFields<Views>(() => ({ videoViews: {} }))

/**
 * A video gets its entry with its first view, so a missing one counts as 0.
 */
const viewsOf = ({ id }: Story) => state.videoViews[id] ?? 0

/**
 * `id` may be a number or a numeric string, as both pass through `Number`.
 */
export function albumOf(id: unknown) {
  const album = albums.find((known) => known.id === Number(id))
  if (!album) throw new Refusal('没有找到这个合集')
  return album
}

export const albumRow = (album: Album): VideoAlbum => ({
  id: album.id,
  albumName: album.name,
  cover: albumCoverOf(album),
  description: album.description,
  videoCount: album.stories.length,
  viewNum: album.stories.reduce((sum, story) => sum + viewsOf(story), 0),
})

/**
 * `lastVideoId` is 0 until a video of the album has been viewed, and `collected` is sent as 1 or
 * 0.
 */
export const albumDetail = (parent: Parent, album: Album): VideoAlbumDetail => ({
  ...albumRow(album),
  arValue: album.arValue,
  raz: album.raz,
  subImage: albumIntroductionOf(album),
  lastVideoId: parent.lastVideos[album.id] ?? 0,
  collected: Number(parent.collectedAlbums.includes(album.id)),
  joinCamp: 0,
})

/** `videoUrl` is a path: the app would change the "http:" of a full address to "https:", which this server doesn't speak. */
export const videoRow = (story: Story): VideoAlbumVideo => ({
  id: story.id,
  albumId: story.albumId,
  episode: story.episode,
  videoName: story.title,
  englishName: story.title,
  chineseName: story.chineseTitle,
  cover: storyCoverOf(story),
  videoUrl: storyVideoOf(story),
  duration: secondsOf(story),
  viewNum: viewsOf(story),
})

/**
 * The id is filtered out before it is put in front, so there are no duplicates: collecting 1 in
 * [4, 1] gives [1, 4]. Removing an album that isn't collected changes nothing.
 */
export function setCollected(parent: Parent, { id }: Album, isCollected: boolean) {
  parent.collectedAlbums = [...(isCollected ? [id] : []), ...parent.collectedAlbums.filter((other) => other !== id)]
}

/**
 * An unknown video is refused before either the shared count or the parent's last video changes.
 */
export function countView(parent: Parent, videoId: unknown) {
  const story = storyById(videoId)
  if (!story) throw new Refusal('没有找到这个视频')
  state.videoViews[story.id] = viewsOf(story) + 1
  parent.lastVideos[story.albumId] = story.id
}
