import { createHash } from 'node:crypto'

/** A number from 0 up to 1 that looks random, and is always the same for the same `causes`. */
export const chance = (...causes: (string | number)[]) => createHash('md5').update(causes.join(' ')).digest().readUInt32BE() / 2 ** 32
