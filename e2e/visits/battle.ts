/*
 * The result page opens with the first room in the parent's own battle record.
 */
import type { PkUserRecord } from '../../src/api/pk'
import type { Visits } from '../visit'

export const visits: Visits = {
  'pk/result': async ({ ask }) => ({ roomNo: (await ask<PkUserRecord>('/pk/getPkUserRecord')).pkRooms[0]!.id }),
}
