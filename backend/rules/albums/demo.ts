import { albums } from '../../content/albums'
import type { Parent } from '../../state'
import { classmates } from '../classmates'
import { albumWith, collect, view } from './viewing'

const [ALPHABET, MIMI] = [1, 4]

/** The child is half through the alphabet; the classmates have watched a bit of everything. */
export function demoAlbums(parent: Parent) {
  for (const id of [MIMI, ALPHABET]) collect(parent, albumWith(id), true)
  for (const { id } of albumWith(ALPHABET).stories.slice(0, 13)) view(parent, id)
  for (const [index, classmate] of classmates().entries()) {
    if (Object.keys(classmate.lastVideos).length) continue
    for (const { id, stories } of albums)
      for (const story of stories.slice(0, (index * id) % (stories.length + 2))) view(classmate, story.id)
  }
}
