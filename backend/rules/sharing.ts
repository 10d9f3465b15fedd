import { randomInt } from 'node:crypto'

/** Returns an id for a result that is shared by a link. Such links open without a sign-in, so nobody must be able to guess the id. */
export const unguessableId = () => randomInt(2 ** 47, 2 ** 48)
