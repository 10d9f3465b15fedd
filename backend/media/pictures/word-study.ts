import type { Pictures } from '../draw'
import { levelMap } from './level-map'
import { lesson } from './lesson'
import { rewards } from './rewards'

/** Pictures of word study. */
export const wordStudy: Pictures = {
  ...levelMap,
  ...lesson,
  ...rewards,
}
