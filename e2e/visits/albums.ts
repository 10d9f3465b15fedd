/*
 * Opens the animation detail page with the fixed album 1.
 */
import type { Visits } from '../visit'

export const visits: Visits = { 'pkg-extra/original-animation/detail': () => ({ albumId: 1 }) }
