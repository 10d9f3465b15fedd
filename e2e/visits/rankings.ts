/*
 * Opens the badge page with a fixed level, without any request.
 */
import type { Visits } from '../visit'

export const visits: Visits = {
  'pkg-extra/badge/detail': () => ({ level: 2 }),
}
