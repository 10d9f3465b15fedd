import type { Film } from './film'
import { soundFilmAt } from './sounds'
import { storyFilmAt } from './stories'

/** Each knows the paths of its own films. */
const SHELVES: ((path: string) => Film | undefined)[] = [soundFilmAt, storyFilmAt]

/** The film under a path of the file hosts; undefined for any other. */
export const filmAt = (path: string) => SHELVES.map((find) => find(path)).find(Boolean)
