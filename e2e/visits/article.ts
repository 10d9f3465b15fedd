/*
 * The reading pages open with the backend's first article, and the example page with that
 * article's first word.
 */
import { articles } from '../../backend/content/articles'
import type { Visits } from '../visit'

const { id, words } = articles[0]!

export const visits: Visits = {
  'ai-reading/article': () => ({ id }),
  'ai-reading/branch-reading': () => ({ id }),
  'ai-reading/example': () => ({ id, word: words[0]!.name }),
}
