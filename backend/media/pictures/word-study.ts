import type { Pictures } from '../draw'
import { levelMap } from './level-map'
import { lesson } from './lesson'
import { levelResult } from './level-result'

/** Pictures of word study. */
export const wordStudy: Pictures = {
  ...levelMap,
  ...lesson,
  ...levelResult,
}
