import { randomInt } from 'node:crypto'
import { state } from '../state'

/* Results are shared by a link that anybody may open, so the link itself must be the secret. */

/** The id of a record that a link can name: it can't be found by counting. */
export const unguessableId = () => randomInt(2 ** 47, 2 ** 48)

/** The parent whom a shared link names. */
export const sharerOf = (userId: unknown) => state.parents.find(({ id }) => id === Number(userId))
