import type { Pictures } from '../draw'

/** Pictures of home, tasks, calendar and sign-in. */
export const daily: Pictures = {}
