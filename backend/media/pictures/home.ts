import type { Pictures } from '../draw'

/** Pictures of the home tab. */
export const home: Pictures = {}
