/*
 * Stores a fixed unit in the app before the page opens.
 */
import type { Visits } from '../visit'

export const visits: Visits = {
  'pkg-study/sentence-builder/index': ({ app }) => app.store({ wordrecall: { unitId: 4102004 } }),
}
