import { randomInt } from 'node:crypto'

/* Results are shared by a link that anybody may open, so the link itself must be the secret. */

/** The id of a record that a link can name: it can't be found by counting. */
export const unguessableId = () => randomInt(2 ** 47, 2 ** 48)
