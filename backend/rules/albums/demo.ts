import { albums } from '../../content/albums'
import type { Parent } from '../../state'
import { getClassmates } from '../classmates'
import { albumOf, countView, setCollected } from './viewing'

const [ALPHABET, MIMI] = [1, 4]

/** The child has watched half of the alphabet's videos. The classmates have watched some of every album. */
export function demoAlbums(parent: Parent) {
  for (const id of [MIMI, ALPHABET]) setCollected(parent, albumOf(id), true)
  for (const { id } of albumOf(ALPHABET).stories.slice(0, 13)) countView(parent, id)
  for (const [index, classmate] of getClassmates().entries()) {
    if (Object.keys(classmate.lastVideos).length) continue
    for (const { id, stories } of albums)
      for (const story of stories.slice(0, (index * id) % (stories.length + 2))) countView(classmate, story.id)
  }
}
