import type { Film } from './film'
import { soundFilmAt } from './sounds'

/** Each knows the paths of its own films. */
const SHELVES: ((path: string) => Film | undefined)[] = [soundFilmAt]

/** The film under a path of the file hosts; undefined for any other. */
export const filmAt = (path: string) => SHELVES.map((find) => find(path)).find(Boolean)
