import type { Film } from './film'
import { soundFilmAt } from './sounds'
import { storyFilmAt } from './stories'

const FINDERS: ((path: string) => Film | undefined)[] = [soundFilmAt, storyFilmAt]

/** Returns the film from which the video under `path` is made, or undefined if there is no such video. */
export const filmAt = (path: string) => FINDERS.map((find) => find(path)).find(Boolean)
