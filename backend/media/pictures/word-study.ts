import type { Pictures } from '../draw'

/** Pictures of word study. */
export const wordStudy: Pictures = {}
