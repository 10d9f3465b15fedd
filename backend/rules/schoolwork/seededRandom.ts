import { createHash } from 'node:crypto'

/** Returns a number from 0 to 1, like `Math.random`, but always the same for the same `seeds`. */
export const seededRandom = (...seeds: (string | number)[]) => createHash('md5').update(seeds.join(' ')).digest().readUInt32BE() / 2 ** 32
